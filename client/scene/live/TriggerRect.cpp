#include "client/scene/live/TriggerRect.h"

namespace client {

TriggerRect::TriggerRect(std::shared_ptr<const SETriggerRectData> data, const SceneObjectLayer* effects)
    : data_(std::move(data)) {
    if (!effects) return;
    for (const std::string& name : data_->args)
        if (auto effect = effects->FindSceneObj(name)) sceneObjConfigList.push_back(std::move(effect));
}

void TriggerRect::ActiveSceneObj() {
    for (const std::shared_ptr<LiveSceneObj>& object : sceneObjConfigList) object->OnEnterBound();
}
void TriggerRect::DisactiveSceneObj(const std::function<bool(const LiveSceneObj&)>& neededElsewhere) {
    for (const std::shared_ptr<LiveSceneObj>& object : sceneObjConfigList)
        if (!neededElsewhere || !neededElsewhere(*object)) object->OnLeaveBound();
}
bool TriggerRect::Shows(const LiveSceneObj& object) const {
    return active && std::any_of(sceneObjConfigList.begin(), sceneObjConfigList.end(),
                                 [&](const auto& each) { return each.get() == &object; });
}

}  // namespace client
