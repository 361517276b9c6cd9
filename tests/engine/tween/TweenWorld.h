// A world with an object to tween, `box`, and a list of the callbacks that ran.
#pragma once

#include "engine/tween/Tween.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {

struct TweenWorld : testing::Test {
    TestWorld world;
    SceneObject& object = SceneObject::Create("box");
    Transform& box = object.transform();
    std::vector<std::string> calls;
    std::function<void()> Say(std::string what) {
        return [this, what] { calls.push_back(what); };
    }
    TweenWorld() { Tweens::Install(world); }
};

}  // namespace engine
