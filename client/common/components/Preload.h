// Makes copies of its templates below itself, one a frame.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class Preload : public Component {
public:
    std::vector<Ref<SceneObject>> prefabs;
    void Start() override;
    BOOST_DESCRIBE_CLASS(Preload, (Component), (prefabs), (), ())

private:
    Sequence MakeAll();
};

// A component whose hooks its owner calls, and not the frame.
class GameComponent : public Component {
public:
    virtual void AwakeGameComponent() {}
    virtual void EnableGameComponent() {}
    virtual void DisableGameComponent() {}
    BOOST_DESCRIBE_CLASS(GameComponent, (Component), (), (), ())
};

}  // namespace client
