// Plays a battle whose result is already known. Each side plays its records in order and waits for the duration of each
// skill. When one side has no records left, the loser's death animation is played and the battle ends.
//
//     stage:ScheduleInput({
//         {"hero", "wolf", 1, 1203, 0, 1, 0, {0, 125}},      -- attacker, target, action, id, ..., damage (kind, value)
//         {"wolf", "hero", 1, 2001, 0, 1, 0, {1, 40}},       -- the two sides alternate in the list
//         {"wolf", "", 0, 1080, 0, 1, 0}}, 2, 1)             -- 1080: the death animation; 1: the first side wins
//     stage:BindOnPlayback(function(attacker, target, kind, value) ... end)
//     stage:BindBattleComplete(function() ... end)
//     stage:RunBattleAnimation()
//
// The stage's template may define further events, which its animation clips trigger by id.
#pragma once

#include "client/cutscene/stage/MovieStage.h"
#include "client/cutscene/stage/StageRecord.h"

namespace client {

enum class ePlaybackAction : int32_t { eAnimation = 0, eSkill = 1, eDamage = 2 };
BOOST_DESCRIBE_ENUM(ePlaybackAction, eAnimation, eSkill, eDamage)

struct PreDefineEvent {
    std::string id;
    Ref<SceneObject> self, target;
    ePlaybackAction action = ePlaybackAction::eAnimation;
    int eventID = 0;
    // For animations: param0 is the speed; if param1 is 0, the creature returns to idle afterwards.
    float event_param0 = 0, event_param1 = 0, event_param2 = 0;
    BOOST_DESCRIBE_CLASS(PreDefineEvent, (),
                         (id, self, target, action, eventID, event_param0, event_param1, event_param2), (), ())
};

class MovieAnimationStage : public MovieStage {
public:
    static constexpr int deathAnimation = 1080;
    static constexpr float unknownSkillTime = 2;  // duration in seconds of skills that aren't in the table

    struct Playback {
        std::string self, target;  // names of creatures on the stage
        ePlaybackAction action = ePlaybackAction::eAnimation;
        int eventID = 0;  // id of an animation or skill, or the kind of damage number
        float event_param0 = 0, event_param1 = 0;
        std::optional<MovieActor::Damage> damage;
        std::optional<Vec3> move_pos;
    };
    static Playback ParseInput(const Variant& element);

    std::vector<PreDefineEvent> PreDefineEventList;

    // Queues the records of a battle, which RunBattleAnimation plays. Throws for an invalid record; those before it
    // stay queued.
    void ScheduleInput(const StageRecords& records, int queueCount, int win);
    void BindOnPlayback(const ScriptFunction& function);
    void BindBattleComplete(const ScriptFunction& function);
    void RunBattleAnimation();
    // Skips to the end. The remaining damage of each side is reported as one sum.
    void JumpMovie();
    // Walks the first 30 % of the way to `position`, then runs the action graph `behaviorID` with `position` as its
    // destination.
    void MoveActor(const std::string& name, const Vec3& position, int animationID, float speed, int behaviorID);
    void RunPreDefineAction(const std::string& id);
    void PlayTargetAniamtor(const std::string& name, int animationID, bool leave, float speed);
    void OnBattleComplete();  // ends the battle now and notifies the scripts
    // called by animation clips of existing stages; not needed, as the next record starts automatically
    void RunNextPlayback(const std::string& name) {}
    // Sets whether the creatures stand on the ground of the current map.
    void SetIsRealWorld(bool flag);
    static float GetSkillBehaviorTreeRnuTime(int skillID);  // returns the skill's duration in seconds

    // For testing a stage: StartTest creates two creatures, DoTest lets them attack each other once.
    void StartTest();
    void DoTest();

    Signal<void(const Playback&)> delegatePlayback;
    Signal<void()> delegateBattleComplete;

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(MovieAnimationStage, (MovieStage),
                         (PreDefineEventList, ScheduleInput, BindOnPlayback, BindBattleComplete, RunBattleAnimation,
                          JumpMovie, MoveActor, RunPreDefineAction, PlayTargetAniamtor, OnBattleComplete,
                          RunNextPlayback, SetIsRealWorld, StartTest, DoTest),
                         (), ())

private:
    struct Side {
        std::deque<Playback> queue;
        float nextActionTime = -1;  // seconds until the side's next action; negative: no action is waiting
    };
    void PlayNext(Side& side);
    void Step(Side& side);
    void PlayAction(const Playback& record);
    void PlayDeadBack();

    Side mQueueA, mQueueB;
    std::optional<Playback> dead_playback;
    std::map<std::string, PreDefineEvent> PreDefineEventDict;
    bool isAccount = false;  // the battle is over
    int win = 0;             // has no effect: both outcomes look the same
};

}  // namespace client
