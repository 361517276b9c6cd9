/*
 * Turns a skill action into visible effects, standing in place or flying as a projectile, and
 * shows the hits. A cast or a reported hit is packed into a SkillShot, which
 * PlaySkillActionEffect_Impl sends down one of two paths: without `ballistics` the effect is
 * placed at once, otherwise it gets a movement. For a projectile, the effect's event handler keeps
 * a copy of the shot and uses it on collision or timeout to play what belongs at that place.
 * Creatures are kept as CreaturePtr and resolved again when needed, since they can vanish during a
 * flight.
 */
#include "client/entity/casts/SkillEffectActionPlayer.h"

#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "engine/math/Random.h"

namespace client {
namespace {

using EffectPlayer = SkillEffectActionPlayer;

IEffectManager& Effects() {
    return *EffectSystemLocator::effectManager;
}
Creature* Get(const std::shared_ptr<CreaturePtr>& creature) {
    return creature && creature->IsVaild() ? dynamic_cast<Creature*>(creature->rawObject()) : nullptr;
}
// Returns a unit vector, or zero if the points practically coincide and normalizing would be
// meaningless. Along turns that zero into the identity rotation.
Vec3 Direction(const Vec3& from, const Vec3& to) {
    const Vec3 way = to - from;
    return way.length() > 0.00001f ? way.normalized() : Vec3::zero;
}
Quat Along(const Vec3& direction) {
    return direction == Vec3::zero ? Quat::identity : Quat::LookRotation(direction);
}

// `point` is a 2D position, so its y becomes the z of the world: (5, 7) starts as (5, 0, 7) before
// the ground height is looked up. Without a world the height stays 0.
Vec3 OnGround(const SkillShot& shot) {
    Vec3 place{shot.point.x, 0, shot.point.y};
    if (shot.world) shot.world->DetectGroundHeight(place.x, place.z, place.y);
    return place;
}
// `startPos` is relative to the caster's facing, so it is rotated with the caster even if
// `position` belongs to the target or the ground.
Vec3 WithOffset(const SkillShot& shot, const Creature& caster, const Vec3& position) {
    return shot.action->effpos ? position + caster.transform().rotation() * shot.action->startPos : position;
}

// Returns the direction of the effect, which depends on the second value of `effid`. Empty if the effect isn't turned.
std::optional<Quat> Facing(const SkillShot& shot, const Creature& caster, const Vec3& end) {
    const SharedList<int>& effect = shot.action->effid;
    const Vec3 from = caster.GetPosition3D();
    // The first entry of `effid` is the effect, the second selects its turn. With the caster at
    // (0, 0, 0) and `end` at (3, 0, 4), 2 looks along (0.6, 0, 0.8) and 1 the opposite way. A list
    // with one entry counts as 0: no turn.
    switch (effect.size() > 1 ? effect[1] : 0) {
        case 1:
            return Along(Direction(end, from));
        case 2:
            return Along(Direction(from, end));
        case 3:
            return shot.mayFaceAhead ? std::optional(caster.transform().rotation()) : std::nullopt;
        default:
            return std::nullopt;
    }
}

// ---- projectiles

// Returns the end of the flight. Sets `byChance` if there is no target and the hit effect is to be shown at the end.
Vec3 EndOf(const SkillShot& shot, const Creature* target, const Vec3& start, bool& byChance) {
    if (target && !shot.positionOnly) return target->GetPosition3D();
    // `byChance` isn't written when the function has returned above, so the caller must initialize
    // it. If it becomes true, the flight stays level: for start.y = 1.5 and the point (5, 7), it
    // ends at (5, 1.5, 7).
    byChance = !target && shot.skill && shot.skill->runActionWhenNoTarget >= 1 &&
               shot.action->rangeCenter == skillaction::target;
    return byChance ? Vec3(shot.point.x, start.y, shot.point.y) : OnGround(shot);
}

// Takes over an effect that one of the caster's buffs has shown until now, to use it as the projectile.
EffectObject* TakeFromBuff(const SkillShot& shot, Creature& caster) {
    const std::string guid = caster.stateEffect()->GetAttachmentGuid(shot.action->get_effect_guid);
    auto* effect =
        guid.empty() ? nullptr : dynamic_cast<EffectObject*>(Effects().FindEffectByUserID(caster, guid, shot.hitIndex));
    if (!effect) return nullptr;
    caster.stateEffect()->GiveAway(*effect);
    effect->userID.clear();
    effect->DetachMovement();
    Effects().Detaching(effect->transform());
    return effect;
}

// Gets the effect that will fly. If `get_effect_guid` is set, it must come from a buff; there is
// no fallback to a new effect, so the shot fails without it.
EffectObject* TakeShot(const SkillShot& shot, Creature& caster) {
    const skillaction& action = *shot.action;
    if (!action.get_effect_guid.empty()) return TakeFromBuff(shot, caster);
    EffectObject* effect = nullptr;
    if (!action.effid ||
        !Effects().PlayEffect(effect, action.effid[0], caster.effectQualityLevel(), caster.entityEffectRenderLayer()))
        return nullptr;
    if (!action.set_effect_guid.empty())
        effect->userID = EffectSystemLocator::GenerateUserID(caster, action.set_effect_guid, shot.hitIndex);
    return effect;
}

// Picks one of the action's movements at random for each shot, so a volley can mix them. A nonzero
// `flySpeed` takes precedence and is converted to meters; `ballistics_speed` is used as it is.
EffectMoveBase* CreateMovement(EffectObject& effect, const SkillShot& shot, const Vec3& start, const Vec3& end,
                               bool hasTarget) {
    const SharedList<std::string>& names = shot.action->ballistics;
    const std::string& name = names[size_t(Random::Shared().Range(0, int(names.size())))];
    const float speed = shot.action->flySpeed != 0 ? float(shot.action->flySpeed) * EntityDefines::CMETER_TO_METER
                                                   : shot.action->ballistics_speed;
    return EffectMoveCreator::Create(effect, name, start, end, shot.caster, hasTarget ? shot.target : nullptr,
                                     shot.hitIndex, shot.hitCount, speed);
}

// ---- hits

// Returns a random effect id from the list. In a list with several entries, the first is the placement, not an effect.
int ChooseEffect(const SharedList<int>& list) {
    // For {2, 11, 12} the index is 1 or 2, so 11 or 12 is played and the placement is skipped.
    // This relies on Range excluding its upper bound, and on a list that isn't empty.
    return list.size() == 1 ? list[0] : list[size_t(Random::Shared().Range(1, int(list.size())))];
}

void Follow(EffectObject& effect, const std::shared_ptr<CreaturePtr>& creature) {
    EffectMoveBase* movement = effect.AddAttachMovement(EffectMoveType::eEffectMoveAttach);
    if (!movement) return;
    movement->IsRotated = false;
    movement->SetTracing(creature);
    movement->Run();
}

}  // namespace

// ---- casts

void SkillEffectActionPlayer::PlaySkillActionEffect(const SkillControllProtocolData& cast) {
    Creature* caster = Get(cast.casterPtr);
    const skillaction& action = *cast.skillAction;
    if (!caster || (action.delayFly == 0 && EntityDefines::IsSkillEffectDisabled(*caster))) return;
    // The shot gets no target creature, just the point of the cast, so its projectiles fly to that
    // point. The hits on the cast's targets are played separately below, without waiting for them.
    SkillShot shot{.caster = cast.casterPtr,
                   .skill = cast.skillConfig,
                   .action = &action,
                   .world = cast.entityWorld,
                   .point = {cast.posX, cast.posY},
                   .positionOnly = true,
                   .hitCount = action.ballistics_count};
    if (action.effid) {
        for (int i = 0; i < std::max(action.ballistics_count, 1); ++i) {
            // A `ballistics_count` of 0 still plays one effect, with its arrival. With a count of
            // 3 and a `ballistics_arrive_count` of 1, three effects are played, but just index 0
            // may show its arrival.
            shot.hitIndex = i;
            shot.playArrival = action.ballistics_count == 0 || i < action.ballistics_arrive_count;
            PlaySkillActionEffect_Impl(shot);
        }
    }
    if (!action.hasEffectHit()) return;
    // Loops over a copy of the handles, so the loop stays valid if the cast's list changes
    // meanwhile. Targets that the world no longer finds are skipped.
    for (int64_t handle : std::vector(cast.targets))
        if (Creature* target = cast.entityWorld->FindEntity(handle))
            PlayHitEffectAndHitReactionImmediate_Impl(*target, action, target->GetHitMassCenter(), cast.casterPtr);
}

void SkillEffectActionPlayer::PlaySkillActionEffectWithHitEffectAndHitReaction(Creature& attacker, Creature& defender,
                                                                               int actionID, EntityLookup& world) {
    const skillaction* action = SkillModel::GetSkillAction(actionID);
    if (!action) return;
    const SkillShot shot{.caster = attacker.creaturePtr(),
                         .target = defender.creaturePtr(),
                         .action = action,
                         .world = &world,
                         .point = defender.GetPosition2D(),
                         .positionOnly = action->rangeCenter >= skillaction::position &&
                                         action->rangeCenter <= skillaction::selfPosition,
                         .playHitReaction = true,
                         .mayFaceAhead = false};
    // A projectile shows its hit on arrival, through the handler. For an effect in place, and also
    // after an error, the hit is shown now so that it isn't lost.
    if (PlaySkillActionEffect_Impl(shot) != PlayEffectMoveOK)
        PlayHitEffectAndHitReactionImmediate_Impl(defender, *action, defender.GetHitMassCenter(), shot.caster);
}

EffectPlayer::PlaySkillActionEffectResult SkillEffectActionPlayer::PlaySkillActionEffect_Impl(const SkillShot& shot) {
    const skillaction& action = *shot.action;
    if (!action.ballistics) return PlaySkillActionEffect_NonMovement(shot) ? PlayEffectOK : Error;
    Creature *caster = Get(shot.caster), *target = Get(shot.target);
    EffectObject* effect = caster ? TakeShot(shot, *caster) : nullptr;
    if (!effect || effect->IsDead()) return Error;

    bool byChance = false;
    const Vec3 start = WithOffset(shot, *caster, caster->GetPosition3D()), end = EndOf(shot, target, start, byChance);
    effect->transform().SetPosition(start);
    if (std::optional<Quat> facing = Facing(shot, *caster, target ? target->GetPosition3D() : end))
        effect->transform().SetRotation(*facing);
    EffectMoveBase* movement = CreateMovement(*effect, shot, start, end, target != nullptr);
    if (!movement) {
        // The effect has already been obtained and placed, so it must be put to sleep, or it would
        // be left at the start without a movement.
        effect->RequestSleep(true);
        return Error;
    }
    if (action.effact_reverse)
        PlayCollideEffect(action.hiteff, caster->GetHitMassCenter(), caster->effectQualityLevel(), shot.caster, nullptr,
                          shot.world.get());
    // The callbacks must be in place before Run, or an end reported during Run would be missed.
    if (auto* handler = dynamic_cast<EffectMovementEventHandlerMMORPG*>(&effect->movementEventHandler()))
        handler->Register(*movement, shot, byChance);
    movement->Run();
    return PlayEffectMoveOK;
}

bool SkillEffectActionPlayer::PlaySkillActionEffect_NonMovement(const SkillShot& shot) {
    const skillaction& action = *shot.action;
    const Creature *caster = Get(shot.caster), *target = Get(shot.target);
    if (!action.effid) return true;
    if (!caster) return false;
    // The caster's position is the default. It gives way to the target's, if `rangeCenter` asks
    // for that and the target still exists, or to the ground point. The offset is added last, to
    // whichever was chosen.
    Vec3 position = caster->GetPosition3D();
    if (action.rangeCenter == skillaction::target && target) position = target->GetPosition3D();
    if (action.rangeCenter >= skillaction::position && action.rangeCenter <= skillaction::selfPosition)
        position = OnGround(shot);
    position = WithOffset(shot, *caster, position);
    const std::optional<Quat> facing = target ? Facing(shot, *caster, target->GetPosition3D()) : std::nullopt;
    EffectObject* effect = nullptr;
    const int level = caster->effectQualityLevel(), layer = caster->entityEffectRenderLayer();
    return facing ? Effects().PlayEffect(effect, action.effid[0], level, position, *facing, layer)
                  : Effects().PlayEffect(effect, action.effid[0], level, position, layer);
}

// ---- hits

void SkillEffectActionPlayer::PlayHitEffectAndHitReactionImmediate_Impl(Creature& target, const skillaction& action,
                                                                        const Vec3& position,
                                                                        const std::shared_ptr<CreaturePtr>& caster) {
    PlayHitReaction_Impl(action, target, caster);
    PlayCollideEffect(action.hiteff, position, target.effectQualityLevel(), target.creaturePtr(), caster,
                      dynamic_cast<EntityLookup*>(target.entityWorld()));
}

// Makes the target flash if the action says so. Players don't flash when another player hits them.
void SkillEffectActionPlayer::PlayHitReaction_Impl(const skillaction& action, Creature& target,
                                                   const std::shared_ptr<CreaturePtr>& caster) {
    constexpr int flash = 1;
    const Creature* from = caster && caster->IsVaild() ? dynamic_cast<Creature*>(caster->rawObject()) : nullptr;
    const bool isPlayer = target.IsEntityOf(TYPE_MAIN_PLAYER) || target.IsEntityOf(TYPE_OTHER_PLAYER);
    if (!from || (isPlayer && from->IsEntityOf(TYPE_OTHER_PLAYER))) return;
    for (int reaction : action.hitact)
        if (reaction == flash) target.stateEffect()->EnableHitFlashEffect();
}

void SkillEffectActionPlayer::PlayCollideEffect(const SharedList<int>& list, const Vec3& position, int effectLODLevel,
                                                const std::shared_ptr<CreaturePtr>& hit,
                                                const std::shared_ptr<CreaturePtr>& caster, EntityLookup* world) {
    enum Placement { inPlace = 0, onGround = 1, onCreature = 2, towardsCaster = 3, anyTurn = 4 };
    const Creature *who = Get(hit), *from = Get(caster);
    if (!list || (who && !hit->isEnableCollideEffect()) || (from && !caster->canPlayHitEffectFromCaster())) return;
    // A single entry is the effect itself, played in place. Otherwise the first entry is one of
    // the placements above: {3, 501, 502} plays 501 or 502, turned towards the caster.
    const int placement = list.size() == 1 ? inPlace : list[0], id = ChooseEffect(list);
    EffectObject* effect = nullptr;
    // An id of 0 means no effect. An effect that should follow a creature is dropped before it is
    // created if there is no creature.
    if (id == 0 || (placement == onCreature && !who) || !Effects().PlayEffect(effect, id, effectLODLevel, position))
        return;
    effect->groupID = GameEffectMgr::HIT_GROUPID;
    Transform& place = effect->transform();
    float ground = position.y;
    if (placement == onGround && world && world->DetectGroundHeight(position.x, position.z, ground))
        place.SetPosition({position.x, ground, position.z});
    if (placement == onCreature) Follow(*effect, hit);
    if (placement == towardsCaster && from) {
        // The caster's place is taken at the height of the effect, so that it turns only sideways:
        // from (0, 2, 0) to a caster at (3, 0, 4) it looks along (0.6, 0, 0.8).
        const Vec3 eye{from->GetPosition3D().x, position.y, from->GetPosition3D().z};
        place.SetRotation(Along(Direction(position, eye)));
    }
    if (placement == anyTurn)
        place.SetRotation(Quat::Euler(0, Random::Shared().Range(0.0f, 360.0f), 0) * place.rotation());
}

// ---- called by scripts

int SkillEffectActionPlayer::PlayEffectMove(const Flight& flight) {
    EffectObject* effect = nullptr;
    if (!Effects().PlayEffect(effect, flight.effectID, flight.LODLevel, flight.start)) return 0;
    EffectMoveBase* movement = EffectMoveCreator::Create(*effect, flight.movement, flight.start, flight.end,
                                                         flight.source, Get(flight.target) ? flight.target : nullptr,
                                                         flight.groupIndex, flight.groupCount, flight.speed);
    if (!movement) {
        effect->RequestSleep(true);
        return 0;
    }
    const int handle = effect->Handle();
    // The callbacks keep this pointer and test it, since the effect may be gone by the time they
    // run.
    const std::shared_ptr<EffectPtr> shot = effect->ThisWeakPtr();
    movement->onCollision = [shot, target = flight.target, id = flight.hitEffectID,
                             completed = flight.completed](const Vec3& place) {
        EffectObject* hit = nullptr;
        if (shot->IsVaild()) shot->RequestSleep(true);
        if (Get(target) && id != 0) Effects().PlayEffect(hit, id, EffectSystemLocator::globalEffectLOD(), place);
        if (completed) completed(0);
    };
    movement->onTimeout = [shot, completed = flight.completed](const Vec3&) {
        if (shot->IsVaild()) shot->RequestSleep(true);
        if (completed) completed(1);
    };
    movement->Run();
    return handle;
}

// ---- EffectMovementEventHandlerMMORPG

void EffectMovementEventHandlerMMORPG::Register(EffectMoveBase& movement, const SkillShot& shot,
                                                bool playHitEffectWhenTimout) {
    // The caster's handle is stored separately, so that OnCollision can still name the attacker
    // after the caster has vanished. Without a valid target, no collision callback is set here,
    // which leaves the timeout.
    shot_ = shot;
    m_SrcHandle = shot.caster->handle();
    m_EffectLODLevel = shot.target->IsVaild() ? shot.target->effectLODLevel() : EffectSystemLocator::globalEffectLOD();
    m_PlayHitEffectWhenTimout = playHitEffectWhenTimout;
    if (shot.target->IsVaild() && movement.HasCollisionEvent())
        movement.onCollision = [this](const Vec3& pos) { OnCollision(pos); };
    if (movement.HasTimeoutEvent()) movement.onTimeout = [this](const Vec3& pos) { OnTimeout(pos); };
}

// OnMovementEnd may reset this handler, so its members are copied first.
void EffectMovementEventHandlerMMORPG::OnCollision(const Vec3& pos) {
    const SkillShot shot = shot_;
    const int64_t source = m_SrcHandle;
    const int level = m_EffectLODLevel;
    OnMovementEnd(pos);
    if (!shot.action) return;
    // The hit effect wins over the arrival effect, which is used if the action has no `hiteff` and
    // this shot of the volley may show its arrival.
    const SharedList<int>& arrival = shot.playArrival ? shot.action->effid_arrive : SharedList<int>();
    EffectPlayer::PlayCollideEffect(shot.action->hiteff ? shot.action->hiteff : arrival, pos, level, shot.target,
                                    nullptr, shot.world.get());
    // The target is resolved again because it may have vanished during the flight. The effect
    // above can appear without it, but reporting the hit and flashing need the creature.
    Creature* target = Get(shot.target);
    if (!target) return;
    if (shot.action->delayFly > 0 && source > 0 && shot.skill && shot.world)
        shot.world->HandleFlyHit(source, *target, shot.skill->id);
    if (shot.playHitReaction) EffectPlayer::PlayHitReaction_Impl(*shot.action, *target, shot.caster);
}

void EffectMovementEventHandlerMMORPG::OnTimeout(const Vec3& pos) {
    const SkillShot shot = shot_;
    const int level = m_EffectLODLevel;
    const bool showsHit = m_PlayHitEffectWhenTimout;
    OnMovementEnd(pos);
    if (!shot.action) return;
    // Here the arrival effect comes first, and the hit effect is shown only if Register was told
    // so, as for flights with `byChance`. No creature is passed, so a placement on a creature
    // shows nothing.
    if (shot.playArrival && shot.action->effid_arrive)
        EffectPlayer::PlayCollideEffect(shot.action->effid_arrive, pos, level, nullptr, nullptr, shot.world.get());
    else if (showsHit)
        EffectPlayer::PlayCollideEffect(shot.action->hiteff, pos, level, nullptr, nullptr, shot.world.get());
}

// Dropping the shot releases its references to the creatures and the world. It also leaves
// `action` null, at which OnCollision and OnTimeout stop before they play anything.
void EffectMovementEventHandlerMMORPG::OnDetach() {
    shot_ = {};
    EffectMovementEventHandler::OnDetach();
}

}  // namespace client
