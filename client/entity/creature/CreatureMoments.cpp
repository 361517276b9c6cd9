#include "client/entity/creature/CreatureMoments.h"

#include "client/effects/play/EffectAlarmRegion.h"
#include "client/entity/casts/DamageNumbers.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- fights

// Called for each hit that the server reports (SkillControl::Recv_SkillDamage), whoever is involved. The hit effect is
// already playing. The creature still has its old health: the new value arrives with its attributes, in `OnHPChange`.
void CreatureMoments::OnHurt(Creature& who, const Blow& blow) {
    // Some kinds of creatures flinch.
    who.OnRecvDamage(int(std::max<int64_t>(blow.value, std::numeric_limits<int>::min())));
    if (!blow.by) return;
    if (who.IsEntityOf(TYPE_MAIN_PLAYER)) PlayerAvatar::OnHurtBy(*blow.by, who);  // targets the attacker
    ShowDamageNumber(*blow.by, who, blow.value, blow.flags);
}

// Called when the server reports the creature's death. Its health may still be above 0; `IsDead` is true from
// `CommandDead` on. Not called for a creature that is already dead when it comes into sight: then only its
// `CommandDead` runs.
void CreatureMoments::OnDead(Creature& who, bool kick, int64_t killer) {
    const int64_t handle = who.handle();
    who.StopMove(false, true);
    EffectAlarmRegion::HideAllOf(handle);
    who.HideAlarm();
    who.CommandDead(kick, 0, killer);  // dismounts, falls down and ends fights between players
    EntityManager::Instance()->ClearCurrentTarget(handle);
    MsgDispatcher::SendMessage(GlobalEventType::GAMELOGIC_ENTITY_DEAD_BROACAST, {handle});  // scripts listen, too
}

// ---- visibility

// Called once per use from the pool, when the culling first lets the creature be drawn. Its attributes, position, camp
// and script are ready. The model is only requested here; `OnAfterBodyPartChanged` reports when it is loaded. Not
// called for creatures excluded from culling (`SetAlwaysVisible`).
void CreatureMoments::OnFirstSeen(Creature& who) {
    who.RefreshBodyParts();
}

// Called when the first reason to hide the model is set, culling included. The model is drawn until late in the
// creature's update. Not called for `SetRendererLayerVisible`, which only removes the model from its render layer: such
// a creature stays active and moves.
void CreatureMoments::OnHidden(Creature& who, bool deselect) {
    if (deselect) who.DeselectFromPlayerTarget();
    if (StateEffectManager* effects = who.FindModule<StateEffectManager>()) effects->OnInVisible();
}

// Starts the creature's current animation again, because the animator was paused while the model was hidden.
static void PlayWhatItDoes(Creature& who) {
    if (who.IsDead()) {
        who.m_HasDied = true;  // If it was dead on its arrival, it must rise from here when it is revived.
        who.RunAnimator(EntityDefines::entityCommonConfig().DeadEnterAOIAnimationID, false, 1);
    } else if (who.IsMoving()) {
        who.RunWalkAnimator();
    } else {
        who.ResetAnimationID();
    }
}

// Called late in the creature's update when its model is shown after having been hidden, also for a creature that was
// culled from its arrival on. The model may not be loaded yet.
void CreatureMoments::OnSeenAgain(Creature& who) {
    PlayWhatItDoes(who);
    if (StateEffectManager* effects = who.FindModule<StateEffectManager>()) effects->OnVisible();
}

// ---- riding

// Called when the creature has left its mount or boat, perhaps only to change to another. The old mount still exists
// and fades out. The attribute with the mount's id may or may not have changed yet.
void CreatureMoments::OnDismounted(Creature& who) {
    who.mount().OnUnMountCallback();
}

}  // namespace client
