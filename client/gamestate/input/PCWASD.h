// Moves the local player with W, A, S and D like a joystick, except while the user types. For scenes without a key
// table: a `PCKeyBoard_PCZuJian` on the same object replaces this component.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class PCWASD : public Component {
public:
    float speed = 0.5f;                 // deflection of the simulated joystick
    std::vector<std::string> skipName;  // keys are ignored while an object with one of these names is selected
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(PCWASD, (Component), (speed, skipName), (), ())

private:
    bool walks_ = false;  // whether these keys are moving the player
};

}  // namespace client
