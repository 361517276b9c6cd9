#include "client/ui/transitions/UITransitionBriskListManager.h"

#include "engine/core/SceneObject.h"

namespace client {

void UITransitionBriskListManager::PlayUITransition(int playType) {
    for (size_t i = 0; i < transitionList.size(); ++i) {
        const Ref<UITransitionBriskBehaviour> each = transitionList[i];
        if (!each) continue;
        each->reverse = playType == reversed;
        if (config && !std::exchange(m_HasInited, true)) each->SetConfig(config.get());
        if (!each->activeAndEnabled()) each->sceneObject().SetActive(true);
        if (each) each->PlayRunner();
    }
}

void UITransitionBriskListManager::ReSetUITransition() {
    for (const Ref<UITransitionBriskBehaviour>& each : transitionList)
        if (each) each->ResetConfig();
}

}  // namespace client
