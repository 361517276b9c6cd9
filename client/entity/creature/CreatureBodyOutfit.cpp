// Decides which outfit parts of a creature are shown. The creature's script chooses between armour, costume and so on.
// A shape-shifted creature wears no outfit, and parts can be hidden by the player's options, by scripts or while the
// creature is carried.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/entity/kinds/Avatar.h"
#include "engine/core/Attempt.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void CreatureBody::OnBodyPartsDirty() {
    bool isDressed = false;
    if (const LuaMethodTable* table = GetLuaMethodTable(); table && table->Callable(OnBodyPartsDirty_i)) {
        const ScriptFunction dress = table->GetMethod(OnBodyPartsDirty_i);
        Attempt("OnBodyPartsDirty",
                [&] { isDressed = dress.Call<std::optional<bool>>(GetLuaTable()).value_or(false); });
    }
    if (!isDressed) InvakeBodyPartsDirtyPlinthHandler();
}

void CreatureBody::InvakeBodyPartsDirtyPlinthHandler() {
    if (const int model = GetAttrInt(entity_def::P_MODELID)) ChangeBodyInternal(model);
}

// Loads another model. Also fits the capsule and the shadow to it, because some callers don't go through ChangeBody.
void CreatureBody::ChangeBodyInternal(int bodyID) {
    if (bodyID == 0 || !hasActor() || GetAbnormalCondition(eAbnormalConditions::eShapeShift)) return;
    SetupColliderModuleAndShadow(bodyID);
    actor()->LoadMainAsset(bodyID);
}

void CreatureBody::ChangeBodyPartInternal(eBodyParts part, int partID) {
    if (!hasActor() || GetAbnormalCondition(eAbnormalConditions::eShapeShift)) return;
    if (partID == 0)
        RemoveBodyPartInternal(part);
    else
        actor()->LoadAttachment(part, partID);
}

void CreatureBody::RemoveBodyPartInternal(eBodyParts part) {
    if (hasActor()) actor()->RemoveAttachment(part);
}

void CreatureBody::SetOutfitInVisible(const std::vector<int>& parts) {
    m_InvisbleOutfit = parts;
    ApplyOutfitVisibility();
}
void CreatureBody::HideOutfitWhileCarried(const std::vector<int>& parts) {
    if (std::exchange(hiddenWhileCarried, parts) != parts) ApplyOutfitVisibility();
}
void CreatureBody::ApplyOutfitVisibility() {
    std::vector<int> hidden = m_InvisbleOutfit;
    hidden.insert(hidden.end(), hiddenWhileCarried.begin(), hiddenWhileCarried.end());
    // While the creature is shape-shifted, parts that are no longer hidden aren't loaded: the whole outfit is loaded
    // when its own shape returns.
    if (hasActor())
        actor()->actorModelBuilder()->WearAllBut(hidden, !GetAbnormalCondition(eAbnormalConditions::eShapeShift));
    if (m_LifeCycleState == LifeCycleState::Active) RefreshVisible();
}
bool CreatureBody::IsOutfitVisible(int index) const {
    return !Contains(m_InvisbleOutfit, index) && !Contains(hiddenWhileCarried, index);
}

// ---- weapons

// Puts the weapon into the hand that its table row names. Without such a row, both hands stay empty.
void CreatureBody::ChangeWeaponInternal(int id) {
    if (!hasActor()) return;
    ChangeBodyPartInternal(eBodyParts::HP_LH, 0);
    ChangeBodyPartInternal(eBodyParts::HP_RH, 0);
    if (id == 0) return;
    const attachmentInfo* row =
        ActorModelConfig::GetAttachmentConfig(ActorModelConfig::GetPartName(eBodyParts::HP_LH), id);
    if (!row) return LogWarning("{1} unable to find weapon {0}", id, entityName());
    ChangeBodyPartInternal(ActorModelConfig::GetPartEnum(row->HPName), id);
}

}  // namespace client
