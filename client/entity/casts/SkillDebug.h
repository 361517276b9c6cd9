// Debug view for skills: each cast of the creature shows its area in red for a moment; areas reported by the server are
// shown in green.
//
//     wolf.EnableRuntimeDebugUpdate();
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

struct skillaction;

class SkillDebug : public Component {
public:
    float showTime = 1;
    bool enableDebugSkill = false;
    Color skillColor = Color::red;

    static void OnCast(const Creature& caster, const skillaction& action);
    void StartUseSkill(const skillaction& action);
    // Draws an area that the server has reported. Positions and sizes are in centimetres, angles in degrees.
    void DrawServerSkillEffectRange(int actionID, int type, int x, int z, int first, int second, int third, int fourth);

    BOOST_DESCRIBE_CLASS(SkillDebug, (Component), (showTime, enableDebugSkill, skillColor, DrawServerSkillEffectRange),
                         (), ())

private:
    struct Sizes {
        float width, length, radius, opening;
    };
    void Show(const Vec3& base, const Vec3& forward, int shape, float direction, const Sizes& sizes, Color color,
              float seconds);
};

// Marker component for the skill editor.
MARKER(SkillEditorPlayerProxy)

}  // namespace client
