// Objects that rotate continuously, and objects that rise and grow once when they are shown.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Vec.h"

namespace client {

class AutoRotation : public Component {
public:
    Vec3 EulerAngleSpeed;  // degrees a second, about the parent's axes
    bool running = true;

    void Update() override;
    BOOST_DESCRIBE_CLASS(AutoRotation, (Component), (EulerAngleSpeed, running), (), ())
};

class UpgradeFlow : public Component {
public:
    float flowLength = 10;  // distance it rises
    float flowTime = 1;
    float startScale = 0.5f, endScale = 1;

    void Awake() override;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(UpgradeFlow, (Component), (flowLength, flowTime, startScale, endScale), (), ())

private:
    void Show(float share);
    Vec2 StartPos;
    float passed_ = 0;
};

}  // namespace client
