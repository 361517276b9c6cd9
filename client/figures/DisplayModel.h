// What all models in windows have in common: a creature that is only shown, weapons that know their hand, skills
// without a fight, and the finger that turns them.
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
    // With a world of its own, on an object "HalfBodyImageObj".
    static Creature& CreateCreature(const Vec3& position);
    // Where its table says that it is carried; none without a row.
    static std::optional<eBodyParts> WeaponPart(int id);
    static void LoadWeapon(Actor& actor, int id);  // instead of the one that it has
    // None when the skill has no behaviour.
    static ActionManager* SetupSkill(Actor& actor, int skillId);

    // From the view's lower left corner, 0 to 1, for a touch that lies `way` from its pivot. Only pivots in the middle
    // or at an edge count; else (0, 0).
    static Vec2 ViewPoint(const Vec2& pivot, const Vec2& way, const Vec2& size);
    static Actor* ActorAt(const Camera& camera, const Vec2& viewPoint);
};

}  // namespace client
