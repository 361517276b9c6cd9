#include "client/figures/DisplayModel.h"

#include "client/action/ActionManager.h"
#include "client/action/ActionSystemConfig.h"
#include "client/actor/animation/ActorAnimationID.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/world/EntityLookup.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace client {

Creature& DisplayModel::CreateCreature(const Vec3& position) {
    SceneObject& object = SceneObject::Create("HalfBodyImageObj");
    object.transform().SetPosition(position);
    Creature& creature = object.AddComponent<Creature>();
    creature.SetEntityWorld(&object.AddComponent<EntityLookup>());
    creature.InitEntityPropertyForDisplayLogic();
    return creature;
}

std::optional<eBodyParts> DisplayModel::WeaponPart(int id) {
    const std::string& hand = ActorModelConfig::GetPartName(eBodyParts::HP_LH);
    const attachmentInfo* weapon = ActorModelConfig::GetAttachmentConfig(hand, id);
    return weapon ? std::optional(ActorModelConfig::GetPartEnum(weapon->HPName)) : std::nullopt;
}
void DisplayModel::LoadWeapon(Actor& actor, int id) {
    const auto part = WeaponPart(id);
    if (!part) return;
    for (eBodyParts hand : {eBodyParts::HP_LH, eBodyParts::HP_RH})
        if (hand != *part) actor.RemoveAttachment(hand);
    actor.LoadAttachment(*part, id);
}

ActionManager* DisplayModel::SetupSkill(Actor& actor, int skillId) {
    const skillconfig* skill = SkillModel::GetSkill(skillId);
    if (!skill || skill->behaviorid == 0) return nullptr;
    ActionManager& manager = actor.sceneObject().GetOrAddComponent<ActionManager>();
    ActionRunner& runner = manager.GetFreeActionRunner();
    return ActionSystemConfig::Instance().SetupSkill(runner, skillId, skill->behaviorid) ? &manager : nullptr;
}
void DisplayModel::StopSkill(Actor& actor) {
    auto* manager = actor.GetComponent<ActionManager>();
    if (!manager) return;
    // Otherwise the model, and the next one, too, would go on with the animation that the skill has started.
    if (manager->CurrentActionStatus() != ActionStatus::Inactive) actor.RunAnimator(ActorAnimationID::stand, false, 1);
    manager->DisableAction();
}

Vec2 DisplayModel::ViewPoint(const Vec2& pivot, const Vec2& way, const Vec2& size) {
    const auto share = [](float pivot, float way, float length) {
        return length > 0 && (pivot == 0 || pivot == 0.5f || pivot == 1) ? way / length + pivot : 0;
    };
    const Vec2 point{share(pivot.x, way.x, size.x), share(pivot.y, way.y, size.y)};
    return point.x > 0 && point.y > 0 ? point : Vec2();
}

Actor* DisplayModel::ActorAt(const Camera& camera, const Vec2& viewPoint) {
    RaycastHit hit;
    const bool isMet = Physics::Raycast(camera.ViewportRay(viewPoint), std::numeric_limits<float>::infinity(), hit);
    return isMet && hit.collider ? hit.collider->sceneObject().GetComponentInParent<Actor>() : nullptr;
}

}  // namespace client
