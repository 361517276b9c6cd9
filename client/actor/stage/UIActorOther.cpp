#include "client/actor/stage/UIActorOther.h"

namespace client {

void UIActorOther::SetObject(const std::string& stage) {
    const bool isSame = stage == mStageName && mStage.object();
    if (mStage.object()) mStage.object()->SetActive(isSame && !stage.empty());
    if (stage.empty()) return mStage.Cancel();
    if (isSame) return;
    mStageName = stage;
    mStage.Load(stage, transform(), m_RendererLayer, [this](SceneObject& placed) {
        placed.transform().SetPosition(transform().position());
        placed.SetActive(true);
    });
}

}  // namespace client
