// A rectangular area of the map, and the effects that are shown while it is active. It is either an obstacle or the
// area of an event.
#pragma once

#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/objects/SESceneData.h"

namespace client {

class TriggerRect {
public:
    // Searches `effects` for the effects that the data names.
    TriggerRect(std::shared_ptr<const SETriggerRectData> data, const SceneObjectLayer* effects);

    const SETriggerRectData& data() const { return *data_; }
    bool active = false;

    void ActiveSceneObj();
    // Hides its effects, except those for which `neededElsewhere` returns true, as rectangles may share an effect.
    void DisactiveSceneObj(const std::function<bool(const LiveSceneObj&)>& neededElsewhere = nullptr);
    bool Shows(const LiveSceneObj& object) const;

private:
    std::shared_ptr<const SETriggerRectData> data_;
    SceneObjectLayer::Objects sceneObjConfigList;
};

}  // namespace client
