// Whom the person at the keyboard walks through the village: W, A, S, D or the arrows, or a held finger or left button
// that shows where to. The right button turns the view, the wheel moves it closer. Scripts put it on a figure:
//
//     figure:AddComponent("Player")
#pragma once

#include "engine/core/Component.h"
#include "engine/render/rig/RigStages.h"

namespace sample {

using namespace engine;

class Player : public Component {
public:
    float speed = 3.2f;

    // Goes there by himself, until somebody leads him.
    void WalkTo(float x, float z);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(Player, (Component), (speed, WalkTo), (), ())

private:
    void CastShadow();
    Vec3 Way();  // where to, one metre long; zero to stand
    Vec3 Toward(const Vec3& goal) const;
    void Step(const Vec3& step);
    void LookAround();

    Ref<OrbitAim> aim_;
    Ref<FramingFollower> follower_;
    std::optional<Vec3> goal_;
    float wantedDistance_ = 6.5f, pace_ = 0;
};

}  // namespace sample
