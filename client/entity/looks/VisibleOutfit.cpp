// Which outfit is seen on somebody. Of armour, costume and the like the scripts choose; who has another shape wears
// none of it; some pieces are hidden by the options, others by their wearer, weapons while he rides.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/culling/OtherCullRules.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/settings/FlowObjectEntityAttrMapping.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void CreatureAppearance::OnBodyPartsDirty() {
    bool isDressed = false;
    if (const LuaMethodTable* table = GetLuaMethodTable(); table && table->Callable(OnBodyPartsDirty_i)) {
        const ScriptFunction dress = table->GetMethod(OnBodyPartsDirty_i);
        Attempt("OnBodyPartsDirty",
                [&] { isDressed = dress.Call<std::optional<bool>>(GetLuaTable()).value_or(false); });
    }
    if (!isDressed) InvakeBodyPartsDirtyPlinthHandler();
}

void CreatureAppearance::InvakeBodyPartsDirtyPlinthHandler() {
    if (const int model = GetAttrInt(entity_def::P_MODELID)) ChangeBodyInternal(model);
}

// Who asks for a body by another way than ChangeBody gets its capsule and shadow with it, too.
void CreatureAppearance::ChangeBodyInternal(int bodyID) {
    if (bodyID == 0 || !hasActor() || GetAbnormalCondition(eAbnormalConditions::eShapeShift)) return;
    SetupColliderModuleAndShadow(bodyID);
    actor()->LoadMainAsset(bodyID);
}

void CreatureAppearance::ChangeBodyPartInternal(eBodyParts part, int partID) {
    if (!hasActor() || GetAbnormalCondition(eAbnormalConditions::eShapeShift)) return;
    if (partID == 0)
        RemoveBodyPartInternal(part);
    else
        actor()->LoadAttachment(part, partID);
}

void CreatureAppearance::RemoveBodyPartInternal(eBodyParts part) {
    if (hasActor()) actor()->RemoveAttachment(part);
}

bool CreatureAppearance::IsOutfitVisible(int index) const {
    return !Contains(self().m_InvisbleOutfit, index);
}

// ---- what its wearer hides

void Avatar::SetFacadeVisible(int newMask, int oldMask) {
    for (int part = 0; part <= int(eBodyParts::UNKNOWN); ++part) {
        const int bit = ShiftLeft(1, part);
        if (((newMask ^ oldMask) & bit) == 0) continue;
        const bool hide = newMask & bit;
        HideBodyPart(hide, eBodyParts(part));
        if (eBodyParts(part) == eBodyParts::HP_WING) SetWingAnimationEnable(!hide);
    }
}

bool Avatar::IsBodyPartVisible_Internal(eBodyParts part) const {
    return (GetAttrInt(actor_def::P_SHOW_INFO) & ShiftLeft(1, int(part))) == 0;
}

bool Avatar::IsBodyPartVisible(const AttachmentSlot& slot) const {
    return LivingCreature::IsBodyPartVisible(slot) && IsBodyPartVisible_Internal(slot.bodyPartID);
}

// ---- what the options hide on other players

void OtherCullRules::ApplyOutfitRule(const std::vector<int>& parts) {
    m_invisbleOutfit = parts;
    if (auto& flow = FlowObjectEntityAttrMapping::instance) flow->SetHiddenFromPlayer(TYPE_OTHER_PLAYER, parts);
    ForEachOfKind(TYPE_OTHER_PLAYER, [this](Creature& each) { DOApplyOutfitRule(each); });
}

void OtherCullRules::DOApplyOutfitRule(Creature& creature) const {
    if (creature.IsEntityOf(TYPE_OTHER_PLAYER)) creature.SetOutfitInVisible(m_invisbleOutfit);
}

// ---- weapons

// One that the tables don't know leaves the hands empty.
void CreatureAppearance::ChangeWeaponInternal(int id) {
    if (!hasActor()) return;
    ChangeBodyPartInternal(eBodyParts::HP_LH, 0);
    ChangeBodyPartInternal(eBodyParts::HP_RH, 0);
    if (id == 0) return;
    const attachmentInfo* row =
        ActorModelConfig::GetAttachmentConfig(ActorModelConfig::GetPartName(eBodyParts::HP_LH), id);
    if (!row) return LogWarning("{1} unable to find weapon {0}", id, entityName());
    ChangeBodyPartInternal(ActorModelConfig::GetPartEnum(row->HPName), id);
}

// None in the hand while he rides.
void Avatar::MountInternal(int id) {
    HideWeapon(true);
    LivingCreature::MountInternal(id);
}
void Avatar::UnMountInternal(bool isRestoreWeanpon) {
    LivingCreature::UnMountInternal(isRestoreWeanpon);
    if (isRestoreWeanpon && !isAwakeState() && !isSwinScene()) HideWeapon(false);
}

}  // namespace client
