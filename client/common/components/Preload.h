// Creates copies of its templates as children, one per frame.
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

// A component whose hooks are called by its owner instead of the frame loop.
class GameComponent : public Component {
public:
    virtual void AwakeGameComponent() {}
    virtual void EnableGameComponent() {}
    virtual void DisableGameComponent() {}
    BOOST_DESCRIBE_CLASS(GameComponent, (Component), (), (), ())
};

}  // namespace client
