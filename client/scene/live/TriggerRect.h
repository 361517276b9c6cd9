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
    bool active = false;  // as an obstacle

    void ActiveSceneObj();
    void DisactiveSceneObj();

private:
    std::shared_ptr<const SETriggerRectData> data_;
    SceneObjectLayer::Objects sceneObjConfigList;
};

}  // namespace client
