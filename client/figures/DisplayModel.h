// Common functions of character previews: creating a creature that is only displayed, attaching weapons, playing skills
// without combat, and finding a touched model.
//
//     Creature& figure = DisplayModel::CreateCreature({-200, -200, -200});
//     figure.actor()->LoadMainAsset(1001);
//     DisplayModel::LoadWeapon(*figure.actor(), 5);
//     if (ActionManager* show = DisplayModel::SetupSkill(*figure.actor(), 201)) show->EnableAction();
#pragma once

#include "client/actor/model/eBodyParts.h"
#include "engine/math/Vec.h"

namespace engine {
class Camera;
}

namespace client {

class ActionManager;
class Actor;
class Creature;

struct DisplayModel {
    // Creates a creature with an entity world of its own, on an object "HalfBodyImageObj".
    static Creature& CreateCreature(const Vec3& position);
    // Returns the hand that the weapon's table row defines, or an empty value if there is no row.
    static std::optional<eBodyParts> WeaponPart(int id);
    static void LoadWeapon(Actor& actor, int id);  // replaces the current weapon
    // Sets up the action graph of a skill, without combat. Returns null if the skill has none.
    static ActionManager* SetupSkill(Actor& actor, int skillId);
    // Ends the skill and its animation. Previews call this when another model is requested.
    static void StopSkill(Actor& actor);

    // Converts a touch to view coordinates, 0 to 1 from the lower left corner. `way` is the offset from the pivot.
    // Returns (0, 0) unless the pivot is centred or at an edge.
    static Vec2 ViewPoint(const Vec2& pivot, const Vec2& way, const Vec2& size);
    static Actor* ActorAt(const Camera& camera, const Vec2& viewPoint);
};

}  // namespace client
