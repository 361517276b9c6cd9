// Marks a part of the interface as transparent for touches: it doesn't count as covering the world.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class CamouflageForUI : public Component {
public:
    static inline std::vector<Ref<SceneObject>> IgnoreList;
    void OnEnable() override { IgnoreList.push_back(&sceneObject()); }
    void OnDisable() override {
        std::erase_if(IgnoreList, [this](const Ref<SceneObject>& each) { return !each || each == &sceneObject(); });
    }
    BOOST_DESCRIBE_CLASS(CamouflageForUI, (Component), (), (), ())
};

}  // namespace client
