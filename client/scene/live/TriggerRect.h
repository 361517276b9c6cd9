// A rectangle on the map that shows effects and may stand in the way: a barrier, a place where something happens.
#pragma once

#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/objects/SESceneData.h"

namespace client {

class TriggerRect {
public:
    // Finds the effects that it names among those of the map.
    TriggerRect(std::shared_ptr<const SETriggerRectData> data, const SceneObjectLayer* effects);

    const SETriggerRectData& data() const { return *data_; }
    bool active = false;

    void ActiveSceneObj();
    // All but those that are `neededElsewhere`: rectangles may share an effect.
    void DisactiveSceneObj(const std::function<bool(const LiveSceneObj&)>& neededElsewhere = nullptr);
    bool Shows(const LiveSceneObj& object) const;

private:
    std::shared_ptr<const SETriggerRectData> data_;
    SceneObjectLayer::Objects sceneObjConfigList;
};

}  // namespace client
