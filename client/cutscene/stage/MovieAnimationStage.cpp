/*
 * Plays back a battle from records that a script supplies. ScheduleInput sorts them into two
 * queues and sets the death record aside, RunBattleAnimation starts both sides, and Update counts
 * down each side's timer to play its next record. The first side whose timer runs out with an
 * empty queue ends the battle for both. OnBattleComplete then sets `isAccount`, which stops the
 * timers until ScheduleInput clears it. Listeners may destroy the stage or start another battle,
 * so state is updated before they are called.
 */
#include "client/cutscene/stage/MovieAnimationStage.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionSystemConfig.h"
#include "client/entity/models/SkillModel.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "engine/core/Time.h"
#include "engine/lua/ScriptCall.h"
#include "engine/math/Numbers.h"

namespace client {

void MovieAnimationStage::Awake() {
    MovieStage::Awake();
    // The dictionary holds copies, so changes to PreDefineEventList after Awake() don't reach
    // RunPreDefineAction.
    for (const PreDefineEvent& event : PreDefineEventList)
        if (!PreDefineEventDict.emplace(event.id, event).second)
            throw DuplicateKey(fmt::format("two events \"{}\" on {}", event.id, Describe()));
}

// ---- input from the Lua scripts

MovieAnimationStage::Playback MovieAnimationStage::ParseInput(const Variant& element) {
    const StageRecord record(element);
    constexpr size_t least = 7;
    if (record.size() < least)
        throw BadArgument(fmt::format("a playback record needs at least {} elements, not {}", least, record.size()));
    // Element 6 isn't read. Damage is element 7 and the destination element 8, so {"hero", "wolf",
    // 1, 1203, 0, 1, 0, {0, 125}} has damage but no `move_pos`.
    Playback playback{record.Text(0),  record.Text(1),          ePlaybackAction(record.Whole(2)),
                      record.Whole(3), float(record.Number(4)), float(record.Number(5)),
                      record.Damage(7)};
    if (record.size() > 8) playback.move_pos = record.Place(8);
    return playback;
}

void MovieAnimationStage::ScheduleInput(const StageRecords& records, int, int outcome) {
    win = outcome;
    for (size_t i = 0; i < records.elements.size(); ++i) {
        Playback playback = ParseInput(records.elements[i]);
        // The death record stays out of the queues but still counts as a position: of three
        // records with the death last, 0 goes to A, 1 to B and 2 to `dead_playback`. A later death
        // record replaces an earlier one.
        if (playback.action == ePlaybackAction::eAnimation && playback.eventID == deathAnimation)
            dead_playback = std::move(playback);
        else
            (i % 2 == 0 ? mQueueA : mQueueB).queue.push_back(std::move(playback));
    }
    // Only the first call after a finished battle revives the creatures. Further calls before the
    // next end just append records.
    if (!std::exchange(isAccount, false)) return;
    for (const Ref<MovieActor>& each : Actors)
        if (each) each->Rise();
}

void MovieAnimationStage::BindOnPlayback(const ScriptFunction& function) {
    delegatePlayback.Add([function](const Playback& playback) {
        auto name = [](const std::string& text) { return text.empty() ? Variant() : Variant(text); };
        const MovieActor::Damage damage = playback.damage.value_or(MovieActor::Damage());
        function(name(playback.self), name(playback.target), damage.kind, damage.value);
    });
}
void MovieAnimationStage::BindBattleComplete(const ScriptFunction& function) {
    delegateBattleComplete.Add([function] { function(); });
}

// ---- the battle

float MovieAnimationStage::GetSkillBehaviorTreeRnuTime(int skillID) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    // `behaviorTime` is in milliseconds: 1500 gives 1.5 seconds, and a negative value gives 0.
    return skill ? std::max(0.0f, float(skill->behaviorTime) * 0.001f) : unknownSkillTime;
}

void MovieAnimationStage::RunBattleAnimation() {
    const Ref<MovieAnimationStage> self = this;  // scripts are notified of each action and may destroy the stage
    if (mQueueA.queue.empty() && mQueueB.queue.empty()) return OnBattleComplete();
    // A side that starts without records keeps its negative timer, so the other side alone decides
    // when the battle ends.
    PlayNext(mQueueA);
    if (self) PlayNext(mQueueB);
}

void MovieAnimationStage::PlayNext(Side& side) {
    if (side.queue.empty()) return;
    // Takes the record out and sets the timer before playing, because a listener may clear the
    // queue or destroy the stage. The id is looked up as a skill whatever the action is; an
    // unknown id lasts 2 seconds.
    const Playback record = std::move(side.queue.front());
    side.queue.pop_front();
    side.nextActionTime = GetSkillBehaviorTreeRnuTime(record.eventID);
    PlayAction(record);
}

void MovieAnimationStage::Update() {
    Update_Impl();
    const Ref<MovieAnimationStage> self = this;
    Step(mQueueA);
    if (self) Step(mQueueB);
}

void MovieAnimationStage::Step(Side& side) {
    if (isAccount || side.nextActionTime < 0) return;
    side.nextActionTime -= Time::delta();
    if (side.nextActionTime > 0) return;
    // Marks the side as idle until PlayNext sets a new duration. With 0.5 seconds left and frames
    // of 0.2, the timer goes 0.3, 0.1, -0.1, so the third frame gets here. A duration of 0 lasts
    // until the next frame.
    side.nextActionTime = -1;
    side.queue.empty() ? OnBattleComplete() : PlayNext(side);
}

void MovieAnimationStage::PlayAction(const Playback& record) {
    MovieActor *actor = FindActor(record.self), *target = FindActor(record.target);
    Creature* creature = actor ? actor->creature() : nullptr;
    // Here param0 decides about the return to idle and param1 is the speed, the reverse of a
    // PreDefineEvent.
    if (record.action == ePlaybackAction::eAnimation && creature)
        creature->RunAnimator(record.eventID, record.event_param0 == 0, record.event_param1);
    if (record.action == ePlaybackAction::eDamage) {
        // The number belongs to the target if one is named, else to the creature itself. A named
        // target that isn't found gets none.
        if (!record.target.empty()) creature = target ? target->creature() : nullptr;
        if (creature) MovieActor::ShowNumber(record.eventID, ToInt(record.event_param0), *creature, 2);
    }
    if (record.action != ePlaybackAction::eSkill) return;
    if (actor)
        actor->UseSkill(0, record.eventID, record.move_pos.has_value(), record.move_pos.value_or(Vec3::zero),
                        FindActorObject(record.target), record.damage);
    // Fires for skills only, but even if the attacker isn't on the stage, so that scripts still
    // receive the damage.
    delegatePlayback.Fire(record);
}

// ---- the end of the battle. If the player skips it, the remaining damage is still reported.

// Clears the queues first, because a listener may start the next battle.
void MovieAnimationStage::OnBattleComplete() {
    if (std::exchange(isAccount, true)) return;
    mQueueA = mQueueB = {};
    PlayDeadBack();
    delegateBattleComplete.Fire();
}

void MovieAnimationStage::PlayDeadBack() {
    const std::optional<Playback> record = std::exchange(dead_playback, std::nullopt);
    if (!record) return;
    PlayAction(*record);
    // Keeps the loser from casting skills until ScheduleInput calls Rise().
    if (MovieActor* dead = FindActor(record->self)) dead->Fall();
}

void MovieAnimationStage::JumpMovie() {
    if (isAccount) return;
    const Ref<MovieAnimationStage> self = this;
    for (Side* side : {&mQueueA, &mQueueB}) {
        // Takes the records out before the listener runs. The record that is playing has already
        // left the queue, so it isn't counted again.
        const std::deque<Playback> left = std::exchange(side->queue, {});
        if (left.empty()) continue;
        MovieActor::Damage sum;
        // The sum keeps the kind of the last record with damage: {0, 100} and {1, 50} become {1,
        // 150}. Without any damage, {0, 0} is reported.
        for (const Playback& record : left)
            if (record.damage) sum = {record.damage->kind, sum.value + record.damage->value};
        Playback last = left.back();
        last.damage = sum;
        delegatePlayback.Fire(last);
        if (!self) return;
    }
    OnBattleComplete();
}

// ---- movement

void MovieAnimationStage::MoveActor(const std::string& name, const Vec3& position, int animationID, float speed,
                                    int behaviorID) {
    MovieActor* actor = FindActor(name);
    if (!actor) return;
    constexpr float partOfTheWay = 0.3f;
    const Vec3 from = actor->transform().position();
    // From x = 0 to x = 10 the creature walks to x = 3, and the action graph starts there.
    actor->Move(from + (position - from) * partOfTheWay, animationID, speed,
                [position, behaviorID, actor = Ref<MovieActor>(actor)] {
                    if (actor) actor->RunBehavior(behaviorID, position);
                });
}

void MovieAnimationStage::PlayTargetAniamtor(const std::string& name, int animationID, bool leave, float speed) {
    const MovieActor* actor = FindActor(name);
    if (actor && actor->creature()) actor->creature()->RunAnimator(animationID, leave, speed);
}

void MovieAnimationStage::SetIsRealWorld(bool flag) {
    for (const Ref<MovieActor>& each : Actors)
        if (each) each->SetIsRealWorld(flag);
}

// ---- predefined events

void MovieAnimationStage::RunPreDefineAction(const std::string& id) {
    auto found = PreDefineEventDict.find(id);
    if (found == PreDefineEventDict.end()) return LogError("RunPreDefineAction unable to find id {}", id);
    const PreDefineEvent& event = found->second;
    auto* actor = event.self ? event.self->GetComponent<MovieActor>() : nullptr;
    Creature* creature = event.self ? event.self->GetComponent<Creature>() : nullptr;
    if (event.action == ePlaybackAction::eAnimation && creature)
        creature->RunAnimator(event.eventID, event.event_param1 == 0, event.event_param0);
    // Damage numbers appear on the HUD root `CanvasIndex`, or on root 1 if there is no such root.
    const bool isRoot = CanvasIndex >= 0 && CanvasIndex < CSGUIHUDTextCanvas::HUDRootCount;
    if (event.action == ePlaybackAction::eDamage && creature)
        MovieActor::ShowNumber(event.eventID, ToInt(event.event_param0), *creature, isRoot ? CanvasIndex : 1);
    if (event.action == ePlaybackAction::eSkill && actor)
        actor->UseSkill(0, event.eventID, false, Vec3::zero, event.target.get(), std::nullopt);
}

// ---- test functions

void MovieAnimationStage::StartTest() {
    Init();
    constexpr int body = 1001;
    CreateModel(0, "", -90, body, 0, 0, {});
    CreateModel(1, "", 90, body, 0, 0, {});
}
void MovieAnimationStage::DoTest() {
    auto blow = [](const char* who, const char* whom) {
        return Variant::List{who, whom, 1, 1, 0, 1, 0, Variant::List{0, 100}};
    };
    // The blows find their creatures by name, so children of ActorPlane must be called "a" and
    // "b". The records wait for RunBattleAnimation.
    ScheduleInput({{blow("a", "b"), blow("b", "a")}}, 2, 1);
    PlayAnimation("FakeBattle");
}

}  // namespace client
