// A stage on which behaviour trees demonstrate skills. Each tree has its own queue of records. It requests the next
// record, which is stored in its "#" variables, and is stopped when the queue is empty.
//
//     stage.ScheduleInput({{Variant::List{0, "a", "b", 90, 0, 1203, -1, 2}}}, 1, 104);
//
// A record has 5, 7, 8, 10 or more elements; in this list, each bar marks one of these lengths: queue, caster's name,
// target's name, direction, value of "#BRANCH0", | action id, duration, | value of "#BRANCH1", | kind and amount of
// damage, | position to move to. Behaviour tree tasks: ProcessMovieActorSkillQueue, MovieActorUseSkill.
#pragma once

#include "client/cutscene/stage/MovieStage.h"
#include "client/cutscene/stage/StageRecord.h"

namespace client {

class ActorFakeSkillStage : public MovieStage {
public:
    struct Playback {
        int queue = 0;
        std::string self, target;
        int dir = 0, branch0 = 0;  // `branch0` becomes the tree's variable "#BRANCH0"; 0: the action is a skill
        int actionID = 0;
        float actionTime = 0;  // seconds; negative: the duration of the skill
        int branch1 = 0, damage_type = 0, damage = 0;
        Vec3 move_pos;
        size_t _input_count = 0;
    };
    // Converts a record from scripts. Throws if its number of elements isn't one of those listed at the top of this
    // file.
    static Playback ParseInput(const Variant& element);

    // Distributes the records to queues. Each queue has its own behaviour tree and its own creature slot. If
    // `behaviorID` is negative, the trees keep their current behaviour.
    void ScheduleInput(const StageRecords& records, int queueCount, int behaviorID);
    void ProcessQueue(int index);
    Sequence DoCallback(float delay, std::function<void()> action);  // calls `action` every `delay` seconds

    // Create two creatures that attack each other once, for testing a stage.
    void Test();
    void TestSkills();

    BOOST_DESCRIBE_CLASS(ActorFakeSkillStage, (MovieStage), (ScheduleInput, Test, TestSkills), (), ())

private:
    float ActionTime(const Playback& record) const;
    std::vector<std::deque<Playback>> mPlaybackQueue;  // one queue for each behaviour tree
};

}  // namespace client
