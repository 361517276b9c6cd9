#include "client/entity/creature/CreatureMoments.h"

#include "client/actor/model/Actor.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/entity/casts/DamageNumbers.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- its fights

// Anybody has hit anybody: the server tells it blow by blow (SkillControl::Recv_SkillDamage). The effect of the blow
// plays already. His health is still the old one: the new one comes with his attributes, to `OnHPChange`.
void CreatureMoments::OnHurt(Creature& who, const Blow& blow) {
    who.OnRecvDamage(int(std::max<int64_t>(blow.value, std::numeric_limits<int>::min())));  // his kind may flinch
    if (!blow.by) return;
    if (who.IsEntityOf(TYPE_MAIN_PLAYER)) PlayerAvatar::OnHurtBy(*blow.by, who);  // who has a target now, and a quarrel
    ShowDamageNumber(*blow.by, who, blow.value, blow.flags);
}

// The server tells that it has died. Its health may still be above 0: `IsDead` holds from `CommandDead` on. Who is dead
// already when he comes into sight gets only his kind's `CommandDead`.
void CreatureMoments::OnDead(Creature& who, bool kick, int64_t killer) {
    const int64_t handle = who.handle();
    who.StopMove(false, true);
    EffectAlarmRegion::HideAllOf(handle);
    who.CommandDead(kick, 0, killer);  // it gets off its mount and falls; quarrels among players end
    EntityManager::Instance()->ClearCurrentTarget(handle);
    MsgDispatcher::SendMessage(GlobalEventType::GAMELOGIC_ENTITY_DEAD_BROACAST, {handle});  // to the scripts, too
}

// ---- whether it is seen

// Once in a life, when the culling first lets it be drawn. All attributes of its record, its place, its camp and its
// scripts are there; its body isn't, but is asked for here (`OnAfterBodyPartChanged` tells of it). Those whom the
// culling leaves alone (`SetAlwaysVisible`) never come here.
void CreatureMoments::OnFirstSeen(Creature& who) {
    who.RefreshBodyParts();
}

// Somebody has a first reason to hide its model, be it the culling. It is still drawn, until late in its update. Who
// only loses his render layer (`SetRendererLayerVisible`) is there and moves: he never comes here.
void CreatureMoments::OnHidden(Creature& who, bool deselect) {
    if (deselect) who.DeselectFromPlayerTarget();
    if (StateEffectManager* effects = who.FindModule<StateEffectManager>()) effects->OnInVisible();
}

// While it was hidden its body stood still.
static void PlayWhatItDoes(Creature& who) {
    if (who.IsDead())
        who.RunAnimator(EntityDefines::entityCommonConfig().DeadEnterAOIAnimationID, false, 1);
    else if (who.IsMoving())
        who.RunAnimator(ActorAnimationID::walk, false, 1);
    else
        who.ResetAnimationID();
}

// Its model shows again, late in its update. Its body may not be there yet. Not called when it is first seen: nobody
// had hidden it then.
void CreatureMoments::OnSeenAgain(Creature& who) {
    StateEffectManager* effects = who.FindModule<StateEffectManager>();
    if (effects && who.hasActor() && who.actor()->IsBodyReady()) effects->RebuildEffectState();
    PlayWhatItDoes(who);
    if (effects) effects->OnVisible();
}

// ---- riding

// It has got off its mount or out of its boat, perhaps only to sit on the next; the old one is still there, and fades.
// The attribute that tells what it rides may have changed already, or not yet.
void CreatureMoments::OnDismounted(Creature& who) {
    who.mount().OnUnMountCallback();
    if (dynamic_cast<PlayerAvatar*>(&who)) PlayerAvatarControl::SetMapCameraDistanceOffset(0);
}

}  // namespace client
