/*
 * Turns a received cast into a graph of actions and hands it to a runner in the cast's world.
 * FilterProtocol should come first, because it drops casts with nothing to show and thins out the
 * targets. Play then calls one of the Protocol builders, which append waits, effects and hits to a
 * root sequence. Builders share one data object and may change its position, so their order
 * matters. Warning areas are not part of the graph: they are drawn at once, while the effects wait
 * for their delays.
 */
#include "client/entity/casts/SkillControlActionParser.h"

#include "client/effects/play/EffectAlarmRegion.h"
#include "client/entity/casts/DynamicActions.h"
#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillControlActionRunner.h"
#include "client/render/quality/EntityQuality.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// Makes the names of these values available at run time; CreateAlarm looks them up for its
// warning.
BOOST_DESCRIBE_ENUM(skillaction::RangeCenter, target, self, position, targetPosition, selfPosition)

namespace {

// Returns null if the caster is gone or isn't a Creature. Callers must check the result, since a
// cast can be shown without its caster.
Creature* Caster(const SkillControllProtocolData& data) {
    return data.casterPtr->IsVaild() ? dynamic_cast<Creature*>(data.casterPtr->rawObject()) : nullptr;
}
// `selfPosition` is left out on purpose of this test: it has a branch of its own that can fall
// back to the caster's position.
bool IsPlace(const skillaction& action) {
    return action.rangeCenter == skillaction::position || action.rangeCenter == skillaction::targetPosition;
}

// Looks up each handle again on every pass, so targets that have left the world are skipped.
void ForEachTarget(const SkillControllProtocolData& data, const auto& call) {
    for (int64_t handle : data.targets)
        if (Creature* target = data.entityWorld->FindEntity(handle)) call(*target);
}
void RecordUse(const SkillControllProtocolData& data) {
    ForEachTarget(data, [&](Creature& target) {
        target.SetLastSkillUseOnMe(data.casterHandle, data.skillConfig->id, data.skillAction->id, data.posX, data.posY);
    });
}

void AtPoint(ParentAction& parent, SkillControllProtocolData& data, int index = 0, int count = 0) {
    parent.Append(DynamicSkillEffectAction::Create(
        {.point = {data.posX, data.posY}, .positionOnly = true, .hitIndex = index, .hitCount = count}, data));
}
void AtEachTarget(ParentAction& parent, SkillControllProtocolData& data) {
    int index = 0;
    // The index counts only targets that are found, while the count is the length of the whole
    // list. With `effact_reverse` the effect is told not to play the hit reaction.
    ForEachTarget(data, [&](Creature& target) {
        parent.Append(DynamicSkillEffectAction::Create({.target = target.creaturePtr(),
                                                        .point = {data.posX, data.posY},
                                                        .hitIndex = index++,
                                                        .hitCount = int(data.targets.size()),
                                                        .playHitReaction = !data.skillAction->effact_reverse},
                                                       data));
    });
}

void ShowAll(ParentAction& parent, SkillControllProtocolData& data) {
    parent.Append(DynamicSkillActionEffectAction::Create(data));
}

}  // namespace

// ---- casts

bool SkillControlActionParser::FilterProtocol(SkillControllProtocolData& data) {
    const skillaction& action = *data.skillAction;
    const Creature* caster = Caster(data);
    // Without a caster there is no detail setting to ask, so the hit counts as visible.
    const bool hasHit =
        action.hasEffectHit() && (!caster || EntityLODSettingData::enablePlayHitEffectFromCaster(caster->lodSetting()));
    if (!action.alarmRegion && !action.effid && !hasHit) return true;
    const bool effectOnly = action.effid && !hasHit;
    // A cast with only an effect needs its caster. If effects are disabled for the caster, the
    // cast is still kept when `delayFly` isn't 0.
    if (effectOnly && (!caster || (action.delayFly == 0 && EntityDefines::IsSkillEffectDisabled(*caster)))) return true;
    // Targets with disabled effects are removed only if the cast has no hit to show; otherwise
    // they stay, because the hit still concerns them.
    std::erase_if(data.targets, [&](int64_t handle) {
        const Creature* target = data.entityWorld->FindEntity(handle);
        return !target || (effectOnly && EntityDefines::IsSkillEffectDisabled(*target));
    });
    return data.targets.empty() && action.rangeCenter == skillaction::target &&
           data.skillConfig->runActionWhenNoTarget != 0;
}

void SkillControlActionParser::Play(SkillDataPtr data, Builder build) {
    EntityLookup& world = *data->entityWorld;
    auto root = DynamicBusySequenceAction::Create();
    // Builds the whole graph now, before `data` is moved. The runner later receives the graph
    // together with the data from which it was built.
    build(*root, *data);
    // Nothing has been added to the world yet, so an empty graph can simply be dropped.
    if (root->ChildActions().empty() || data->totalEffectCount == 0) return;
    auto* host = world.GetComponent<SkillControlActionRunnerBriskBehaviour>();
    // The first cast shown in a world adds the host component; later casts find and reuse it.
    if (!host) host = &world.sceneObject().AddComponent<SkillControlActionRunnerBriskBehaviour>();
    auto runner = SkillControlActionRunner::Alloc();
    runner->SetRootAction(std::move(root), std::move(data));
    host->AddAction(std::move(runner));
}

// ---- building the action graph for each type of message

void SkillControlActionParser::Protocol_8_recv(ParentAction& parent, SkillControllProtocolData& data) {
    RecordUse(data);
    // The area appears immediately, whereas ParseDelay puts the effects after the delay of the
    // action.
    CreateAlarm(data);
    ParseDelay(parent, data, ParseSkillActionEffectWithHitEffectAndHitReaction);
}

void SkillControlActionParser::Protocol_9_recv(ParentAction& parent, SkillControllProtocolData& data) {
    const skillaction& action = *data.skillAction;
    // Comes before the early return, so the use is recorded on the targets even if nothing is
    // shown here.
    if (data.casterPtr->IsVaild()) RecordUse(data);
    // For `delayType` 1, DisplayAlarm draws the area when the action starts. Returning here avoids
    // a second one.
    const bool isShownAlready = action.delayType == 1;
    const bool fliesToPlace = action.rangeType >= skillaction::rectangle && action.flySpeed >= 1 && IsPlace(action);
    if (isShownAlready || fliesToPlace) return;
    CreateAlarm(data);
    ParseDelay(parent, data, ParseSkillActionEffectWithHitEffectAndHitReaction);
}

void SkillControlActionParser::Protocol_14_recv(ParentAction& parent, SkillControllProtocolData& data) {
    // Draws no area and records no use. The receiving code calls DisplayAlarm itself before it
    // plays this graph.
    ParseDelay(parent, data, ShowAll);
}

// Shows the skill action after its delay. An action with several delays is shown once after each.
void SkillControlActionParser::ParseDelay(ParentAction& parent, SkillControllProtocolData& data, Builder build) {
    const std::vector<float>* delays = data.skillConfig->GetSkillActionDelay(data.skillAction->id);
    // Without delays the actions go straight into the parent, with no wait.
    if (!delays || delays->empty()) return build(parent, data);
    // Several delays run side by side, each counted from the same start: 0.2 and 0.5 show the
    // action after 0.2 and 0.5 seconds, not after 0.2 and 0.7.
    auto together = delays->size() > 1 ? DynamicParallelAction::Create(false) : nullptr;
    for (float delay : *delays) {
        auto steps = DynamicBusySequenceAction::Create();
        steps->Append(DynamicWaitAction::Create(delay));
        // Called once per delay, but all calls happen now. Positions and distances are therefore
        // those at building time, not those after the wait.
        build(*steps, data);
        (together ? static_cast<ParentAction&>(*together) : parent).Append(std::move(steps));
    }
    if (together) parent.Append(std::move(together));
}

void SkillControlActionParser::ParseSkillActionEffectWithHitEffectAndHitReaction(ParentAction& parent,
                                                                                 SkillControllProtocolData& data) {
    const skillaction& action = *data.skillAction;
    const Creature* caster = Caster(data);
    // With a `delayFly` other than 0 the cast goes on even if effects are disabled for the caster.
    if (!caster || (action.delayFly == 0 && EntityDefines::IsSkillEffectDisabled(*caster))) return;
    if (!action.effid) return ParseHitEffectAndHitReactionWithDelaySupport(parent, data);
    // Effects in reverse are created per target, and no separate hits are appended.
    if (action.effact_reverse) return AtEachTarget(parent, data);
    if (action.rangeCenter == skillaction::selfPosition) {
        // A negative x means that no position was given, so the caster's position is used. It is
        // stored in the shared data, where the builds for further delays find it.
        if (data.posX < 0)
            std::tie(data.posX, data.posY) = std::pair(caster->GetPosition2D().x, caster->GetPosition2D().y);
        AtPoint(parent, data);
        return ParseHitEffectAndHitReactionWithDelaySupport(parent, data);
    }
    if (IsPlace(action)) {
        if (action.ballistics_count < 1) return AtPoint(parent, data);
        // Each projectile gets its own number: a count of 3 creates indices 0, 1 and 2, all with
        // `hitCount` 3.
        for (int i = 0; i < action.ballistics_count; ++i) AtPoint(parent, data, i, action.ballistics_count);
        // If the effect moves, no hits are appended here.
        if (!action.hasEffectMovement()) ParseHitEffectAndHitReactionWithDelaySupport(parent, data);
        return;
    }
    if (!data.targets.empty()) return AtEachTarget(parent, data);
    if (data.skillConfig->runActionWhenNoTarget < 1) return;
    const Vec3 ahead =
        caster->GetPosition3D() + caster->GetForward() * (float(action.distance) * EntityDefines::CMETER_TO_METER);
    // `posY` holds the z coordinate, because the position lies on the ground plane. The height is
    // dropped.
    data.posX = ahead.x;
    data.posY = ahead.z;
    AtPoint(parent, data);
}

// Shows the hit on each target, after the time that a projectile needs to reach it.
void SkillControlActionParser::ParseHitEffectAndHitReactionWithDelaySupport(ParentAction& parent,
                                                                            SkillControllProtocolData& data) {
    const skillaction& action = *data.skillAction;
    const Creature* caster = Caster(data);
    if (!action.hasEffectHit() || !caster) return;
    ForEachTarget(data, [&](Creature& target) {
        // The speed is in centimetres per second: 10 metres at 2000 take 0.5 seconds. A speed of 0
        // adds no wait, which also avoids a division by zero.
        if (action.flySpeed > 0)
            parent.Append(DynamicWaitAction::Create(Distance(caster->GetPosition3D(), target.GetPosition3D()) /
                                                    (float(action.flySpeed) * EntityDefines::CMETER_TO_METER)));
        parent.Append(DynamicSkillHitAction::Create(data.casterPtr, target, data));
    });
}

// ---- warning area on the ground

// Returns the position of the warning area. Empty if the caster is needed but gone, or if the type of centre isn't
// supported.
static std::optional<Vec3> AlarmPlace(const SkillControllProtocolData& data) {
    const int center = data.skillAction->AlarmRegionType();
    const Creature* caster = Caster(data);
    // Only this type needs the caster; an area at a place can be drawn after the caster has gone.
    if (center == skillaction::self) return caster ? std::optional(caster->GetPosition3D()) : std::nullopt;
    if (center != skillaction::position && center != skillaction::targetPosition) return std::nullopt;
    Vec3 place{data.posX, 0, data.posY};
    GridMap::Instance().DetectGround(place.x, place.z, place.y);
    return place;
}

static void DrawAlarm(const SkillControllProtocolData& data) {
    const std::optional<Vec3> place = AlarmPlace(data);
    if (!place) return;
    const SharedList<int>& region = data.skillAction->alarmRegion;
    // The result is null if the shape can't be drawn, and then there is no area to link to the
    // caster.
    if (EffectAlarmRegion* area = SkillControl::CreateAlarmRegion(region, *place, float(data.casterDir), 1))
        area->caster = data.casterHandle;
}

bool SkillControlActionParser::CreateAlarm(const SkillControllProtocolData& data) {
    const skillaction& action = *data.skillAction;
    const int center = action.AlarmRegionType();
    if (!action.awareArea || center == -1) return false;
    // Checked before drawing, because AlarmPlace gives an empty result for other types without a
    // message.
    const bool isKnown =
        center == skillaction::self || center == skillaction::position || center == skillaction::targetPosition;
    if (!isKnown) {
        const std::string name = TypeOf<skillaction::RangeCenter>().EnumName(center);
        // Values without a name are logged as numbers.
        LogWarning("Recv_EntityCastSkill_ActionResult not supported alarm type = {}",
                   name.empty() ? std::to_string(center) : name);
        return false;
    }
    DrawAlarm(data);
    return true;
}

void SkillControlActionParser::DisplayAlarm(const SkillControllProtocolData& data) {
    // Unlike CreateAlarm, this doesn't look at `awareArea` and ignores unsupported types silently.
    if (data.skillAction->delayType == 1) DrawAlarm(data);
}

}  // namespace client
