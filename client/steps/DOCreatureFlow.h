// Tosses a creature up and lets it fall, with an animation at the start and one before it lands. It may be pushed over
// the ground meanwhile: heights count from there.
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
        float jumpHeight = 1, jumpTime = 0.7f;  // metres, and seconds for both ways
        float landingY = 0.5f;                  // below it the landing begins
        Ease upEase = Ease::OutCirc, downEase = Ease::InSine;
        float upTimePercent = 0.5f;                          // share of the time
        int flowAnimationID = 1051, landAnimationID = 1053;  // below 0: none
    };
    static const float m_MaxJumpHeight;

    bool IsFlowing() const { return m_IsFlowing; }  // until it lands
    void StartTween(const Toss& toss);              // from where it is, also in the air
    void Stop();                                    // on the ground at once

    // The map's. Figures in windows and on stages have none below them: `otherwise`.
    static float GroundBelow(const Creature* creature, const Vec3& place, float otherwise);

    void OnDisable() override { Stop(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(DOCreatureFlow, (Component), (), (), ())

private:
    static constexpr int groundBit = 2;  // among the reasons that keep a creature off the ground
    void Downward();
    void RunAnimator(int id);
    float GroundHeight() const;

    Toss m_Toss;
    float m_Height = 0, m_Floor = 0;  // the floor is where it stood, for those who know no ground
    bool m_IsFlowing = false, m_IsDownward = false;
    Tween m_JumpTween;
};

}  // namespace client
