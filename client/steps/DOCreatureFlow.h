// Throws a creature up and lets it fall, with one animation at the start and one before it lands. Heights are relative
// to the ground below it, because it may also be moved horizontally.
//
//     creature.sceneObject().GetOrAddComponent<DOCreatureFlow>().StartTween({.jumpHeight = 2});
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"

namespace client {

class Creature;

class DOCreatureFlow : public Component {
public:
    struct Toss {
        float jumpHeight = 1, jumpTime = 0.7f;  // height in metres; duration of rise and fall together in seconds
        float landingY = 0.5f;                  // height below which the landing animation starts
        Ease upEase = Ease::OutCirc, downEase = Ease::InSine;
        float upTimePercent = 0.5f;                          // fraction of `jumpTime` for the rise
        int flowAnimationID = 1051, landAnimationID = 1053;  // below 0: no animation
    };
    static const float m_MaxJumpHeight;

    // Returns whether the creature is in the air. Returns false as soon as the landing animation starts.
    bool IsFlowing() const { return m_IsFlowing; }
    // Throws the creature up from its current height, even if it is already in the air.
    void StartTween(const Toss& toss);
    void Stop();  // puts the creature on the ground immediately

    // Returns the height of the map's ground, or `otherwise` for character previews and stages, which have no ground.
    static float GroundBelow(const Creature* creature, const Vec3& place, float otherwise);

    void OnDisable() override { Stop(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(DOCreatureFlow, (Component), (), (), ())

private:
    void Downward();
    void RunAnimator(int id);
    void Land();
    float GroundHeight() const;

    Toss m_Toss;
    // m_Height: height above the ground now; m_Floor: height at which the throw began, used as the ground's height
    // where there is no ground
    float m_Height = 0, m_Floor = 0;
    bool m_IsFlowing = false, m_IsDownward = false;
    bool isThrownByDeath_ = false;  // by the behaviour that its death plays
    Tween m_JumpTween;
};

}  // namespace client
