// Shows a battle that was worked out elsewhere. Each side plays its records one after another and waits after each as
// long as its skill takes; when one side has no more, the loser falls and the battle is over.
//
//     stage:ScheduleInput({
//         {"hero", "wolf", 1, 1203, 0, 1, 0, {0, 125}},      -- who, whom, what, which, ..., damage: kind and value
//         {"wolf", "hero", 1, 2001, 0, 1, 0, {1, 40}},       -- the sides take turns in the list
//         {"wolf", "", 0, 1080, 0, 1, 0}}, 2, 1)             -- animation 1080: he dies; 1: the first side wins
//     stage:BindOnPlayback(function(who, whom, kind, value) ... end)
//     stage:BindBattleComplete(function() ... end)
//     stage:RunBattleAnimation()
//
// Its template may bring events of its own, which its clips call by their id.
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
    float event_param0 = 0, event_param1 = 0, event_param2 = 0;  // of an animation its speed, and 0: it may be left
    BOOST_DESCRIBE_CLASS(PreDefineEvent, (),
                         (id, self, target, action, eventID, event_param0, event_param1, event_param2), (), ())
};

class MovieAnimationStage : public MovieStage {
public:
    static constexpr int deathAnimation = 1080;
    static constexpr float unknownSkillTime = 2;  // seconds

    struct Playback {
        std::string self, target;  // names of figures
        ePlaybackAction action = ePlaybackAction::eAnimation;
        int eventID = 0;  // an animation, a skill, or the kind of number that flies
        float event_param0 = 0, event_param1 = 0;
        std::optional<MovieActor::Damage> damage;
        std::optional<Vec3> move_pos;
    };
    static Playback ParseInput(const Variant& element);

    std::vector<PreDefineEvent> PreDefineEventList;

    // An element that is no record is an error; those before it stay.
    void ScheduleInput(const StageRecords& records, int queueCount, int win);
    void BindOnPlayback(const ScriptFunction& function);
    void BindBattleComplete(const ScriptFunction& function);
    void RunBattleAnimation();
    // To the end at once; each side tells the sum of what was left.
    void JumpMovie();
    // A part of the way, and then an action.
    void MoveActor(const std::string& name, const Vec3& position, int animationID, float speed, int behaviorID);
    void RunPreDefineAction(const std::string& id);
    void PlayTargetAniamtor(const std::string& name, int animationID, bool leave, float speed);
    void OnBattleComplete();                          // settles it now, and tells the scripts
    void RunNextPlayback(const std::string& name) {}  // clips of stored stages ask for it; the next one comes by itself
    // Its figures stand on the ground of the live map.
    void SetIsRealWorld(bool flag);
    static float GetSkillBehaviorTreeRnuTime(int skillID);  // seconds

    // A small battle between "a" and "b", for who builds a stage.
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
        float nextActionTime = -1;  // seconds; below 0: idle
    };
    void PlayNext(Side& side);
    void Step(Side& side);
    void PlayAction(const Playback& record);
    void PlayDeadBack();

    Side mQueueA, mQueueB;
    std::optional<Playback> dead_playback;
    std::map<std::string, PreDefineEvent> PreDefineEventDict;
    bool isAccount = false;  // it is over
    int win = 0;             // kept; the end looks the same for both
};

}  // namespace client
