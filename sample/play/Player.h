// The creature that the person at the keyboard leads: W, A, S, D or the arrows. Fingers and the mouse reach it by the
// client's own input. Scripts put it on the hero:
//
//     transform:sceneObject():AddComponent("Player")
#pragma once

#include "engine/core/Component.h"

namespace sample {

using namespace engine;

class Player : public Component {
public:
    // Goes there by himself, until somebody leads him.
    void WalkTo(float x, float z);

    void Update() override;
    BOOST_DESCRIBE_CLASS(Player, (Component), (WalkTo), (), ())

private:
    bool isLed_ = false;
};

}  // namespace sample
