#include "client/cutscene/stage/ActorFakeSkillStage.h"

#include "client/cutscene/stage/MovieAnimationStage.h"

namespace client {

ActorFakeSkillStage::Playback ActorFakeSkillStage::ParseInput(const Variant& element) {
    const StageRecord record(element);
    const size_t count = record.size();
    if (count < 5 || count == 6 || count == 9)
        throw BadArgument(fmt::format("a playback record can't have {} elements", count));
    Playback playback{record.Whole(0), record.Text(1),          record.Text(2),  record.Whole(3), record.Whole(4),
                      record.Whole(5), float(record.Number(6)), record.Whole(7), record.Whole(8), record.Whole(9)};
    if (count > 10) playback.move_pos = record.Place(10);
    playback._input_count = count;
    return playback;
}

void ActorFakeSkillStage::ScheduleInput(const StageRecords& records, int queueCount, int behaviorID) {
    for (int i = 0; i < int(Behaviors.size()); ++i) DisableBehavior(i, false);
    for (int i = 0; i < int(Behaviors.size()) && behaviorID >= 0; ++i) SetupBehavior(i, behaviorID);
    mPlaybackQueue.assign(size_t(std::max(0, queueCount)), {});
    for (int i = 0; i < queueCount; ++i) ActorAt(i).transform().SetPosition(ActorDefaultPosition.at(size_t(i)));
    for (const Variant& element : records.elements) {
        Playback record = ParseInput(element);
        if (record.queue < 0 || record.queue >= queueCount)
            throw OutOfRange(
                fmt::format("a playback record names queue {}, but there are only {}", record.queue, queueCount));
        mPlaybackQueue[size_t(record.queue)].push_back(std::move(record));
    }
    for (int i = 0; i < queueCount; ++i) {
        SetBehaviorValue(i, "#QID", i);
        SetBehaviorValue(i, "#COUNT", int(mPlaybackQueue[size_t(i)].size()));
        EnableBehavior(i);
    }
}

float ActorFakeSkillStage::ActionTime(const Playback& record) const {
    const bool isAsked = record.branch0 == 0 && record.actionTime < 0;
    return isAsked ? MovieAnimationStage::GetSkillBehaviorTreeRnuTime(record.actionID) : record.actionTime;
}

// Stores the next record of a queue in the variables of the queue's behaviour tree. Variables for which the record is
// too short keep their previous values.
void ActorFakeSkillStage::ProcessQueue(int index) {
    std::deque<Playback>& queue = mPlaybackQueue.at(size_t(index));
    if (queue.empty()) return DisableBehavior(index, false);
    const Playback record = std::move(queue.front());
    queue.pop_front();
    auto tell = [&](size_t least, const char* name, const Variant& value) {
        if (record._input_count >= least) SetBehaviorValue(index, name, value);
    };
    if (SceneObject* self = FindActorObject(record.self)) tell(5, "#SELF", self);
    if (SceneObject* target = FindActorObject(record.target)) tell(5, "#TARGET", target);
    tell(5, "#DIR", record.dir);
    tell(5, "#BRANCH0", record.branch0);
    tell(5, "#BRANCH1", record._input_count >= 8 ? record.branch1 : -1);
    tell(7, "#ACTIONID", record.actionID);
    if (record._input_count >= 7) tell(7, "#ACTION_TIME", ActionTime(record));
    tell(10, "#DMGTYPE", record.damage_type);
    tell(10, "#DMG", record.damage);
    tell(11, "#ISMOVE", true);
    tell(11, "#MOVETO", record.move_pos);
}

Sequence ActorFakeSkillStage::DoCallback(float delay, std::function<void()> action) {
    while (true) {
        co_await Seconds(delay);
        action();
    }
}

void ActorFakeSkillStage::Test() {
    constexpr int body = 1001;
    CreateModel(0, "a", -90, body, 0, 0, {});
    CreateModel(1, "b", 90, body, 0, 0, {});
}
void ActorFakeSkillStage::TestSkills() {
    ScheduleInput({{Variant::List{0, "a", "b", 90, 1}, Variant::List{1, "b", "a", 270, 2}}}, 2, -1);
}

}  // namespace client
