// A stage on which behaviour trees show skills. Each tree has a queue of records of its own; it asks for the next one,
// finds it in its "#" variables, and is stopped when none is left.
//
//     stage.ScheduleInput({{Variant::List{0, "a", "b", 90, 0, 1203, -1, 2}}}, 1, 104);
//
// Records have 5, 7, 8, 10 or more elements: queue, who, whom, direction, first branch, | action, its seconds, | second
// branch, | kind of damage, damage, | place to move to. Tasks: ProcessMovieActorSkillQueue, MovieActorUseSkill.
#pragma once

#include "client/cutscene/stage/MovieStage.h"
#include "client/cutscene/stage/StageRecord.h"

namespace client {

class ActorFakeSkillStage : public MovieStage {
public:
    struct Playback {
        int queue = 0;
        std::string self, target;
        int dir = 0, branch0 = 0;  // 0: the action is a skill
        int actionID = 0;
        float actionTime = 0;  // seconds; below 0, of a skill: as long as it takes
        int branch1 = 0, damage_type = 0, damage = 0;
        Vec3 move_pos;
        size_t _input_count = 0;
    };
    static Playback ParseInput(const Variant& element);  // another number of elements is an error

    // One tree and one slot for each queue. A behaviour below 0 leaves the trees as they are.
    void ScheduleInput(const StageRecords& records, int queueCount, int behaviorID);
    void ProcessQueue(int index);
    Sequence DoCallback(float delay, std::function<void()> action);  // again and again

    // Two figures, and a blow of each, for who builds a stage.
    void Test();
    void TestSkills();

    BOOST_DESCRIBE_CLASS(ActorFakeSkillStage, (MovieStage), (ScheduleInput, Test, TestSkills), (), ())

private:
    float ActionTime(const Playback& record) const;
    std::vector<std::deque<Playback>> mPlaybackQueue;  // by tree
};

}  // namespace client
