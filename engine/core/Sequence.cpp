/*
 * Keeps started coroutines in one list and resumes those whose wait is over. Starting a sequence
 * appends its task and runs it at once up to its first wait, which records what it waits for and
 * when. The three Run functions then walk the list, each for its own kinds of wait. A stop
 * destroys the coroutine frame, but is put off while that frame is executing. Finished tasks stay
 * in the list until no walk is in progress, so indexes remain valid.
 */
#include "engine/core/Sequence.h"

#include "engine/core/Component.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

// All sequences in the order in which they began. Walked by index, since sequences start others while they run.
std::vector<std::shared_ptr<SequenceTask>>& tasks() {
    // Never deleted, so destructors that run at program exit can still reach the list.
    static auto* tasks = new std::vector<std::shared_ptr<SequenceTask>>;
    return *tasks;
}

int walking = 0;
int64_t fixedSteps = 0, frameEnds = 0;

void Tidy() {
    if (walking > 0) return;
    std::erase_if(tasks(), [](const std::shared_ptr<SequenceTask>& task) { return task->done; });
}

template <class Due>
void Walk(Due due) {
    ++walking;
    bool ended = false;
    for (size_t i = 0; i < tasks().size(); ++i) {
        SequenceTask* task = tasks()[i].get();
        if (!task->done && !task->onStack && due(*task)) {
            std::shared_ptr<SequenceTask> keep = tasks()[i];
            keep->Resume();
        }
        ended |= tasks()[i]->done;
    }
    --walking;
    if (ended) Tidy();
}

}  // namespace

bool SequenceHandle::isDone() const {
    return !task_ || task_->done;
}
bool SequenceHandle::wasStopped() const {
    return task_ && task_->stopped;
}
void SequenceHandle::Stop() const {
    if (std::shared_ptr<SequenceTask> task = task_) task->Stop();
}

Sequence::~Sequence() {
    // An unstarted coroutine and its task hold each other: the promise owns the task, the task has
    // the handle. Stopping destroys the frame and breaks the cycle.
    if (task_ && !task_->started) task_->Stop();
}

void SequenceTask::WaitFor(Wait kind, double seconds) {
    wait = kind;
    switch (kind) {
        case Wait::Fixed:
            askedAt = fixedSteps;
            break;
        case Wait::FrameEnd:
            askedAt = frameEnds;
            break;
        default:
            askedAt = Time::frameCount();
            break;
    }
    due = kind == Wait::Time ? Time::exactTime() + seconds : 0;
}

bool SequenceTask::Ready() {
    switch (wait) {
        case Wait::Frame:
            return Time::frameCount() > askedAt;
        case Wait::Time:
            // Seconds(0) also waits for the next frame, because the frame number has to grow
            // first.
            return Time::frameCount() > askedAt && Time::exactTime() >= due;
        case Wait::Poll: {
            onStack = true;  // the condition may stop this very sequence
            const bool isReady = ready(waiter);
            onStack = false;
            // A stop asked for by the condition counts as ready, so that Walk calls Resume, which
            // carries it out without running another step.
            return isReady || stopAsked;
        }
        // Fixed and FrameEnd waits are ended by RunFixed and RunEndOfFrame.
        default:
            return false;
    }
}

void SequenceTask::Resume() {
    if (stopAsked) return Stop();
    onStack = true;
    coroutine.resume();
    onStack = false;
    if (!done) {
        if (stopAsked) Stop();
        return;
    }
    DestroyLocals();
    if (error && !awaited) {
        try {
            std::rethrow_exception(error);
        } catch (const std::exception& e) {
            LogException(e, owner ? fmt::format("sequence of {}", owner->Describe()) : "sequence");
        }
    }
}

void SequenceTask::Stop() {
    if (done) return;
    if (onStack) {
        stopAsked = true;
        return;
    }
    std::shared_ptr<SequenceTask> keep = shared_from_this();
    std::shared_ptr<SequenceTask> inner = std::move(nested);
    if (inner) inner->Stop();
    // Destructors of the inner sequence's locals may have stopped this one meanwhile.
    if (done) return;
    done = stopped = true;
    // The inner sequence still has its frame only if its step is executing; it then takes over
    // this task and destroys both frames, its own first.
    if (inner && inner->coroutine)
        inner->outer = std::move(keep);
    else
        DestroyLocals();
}

void SequenceTask::DestroyLocals() {
    // Cleared before the destruction, so a nested call can't destroy the frame twice.
    if (coroutine) std::exchange(coroutine, nullptr).destroy();
    if (std::shared_ptr<SequenceTask> next = std::move(outer)) next->DestroyLocals();
}

void SequenceTask::Rethrow(SequenceTask& task) {
    if (task.error) std::rethrow_exception(task.error);
}

SequenceHandle SequenceTask::Start(Sequence sequence, const Ref<Component>& runner) {
    std::shared_ptr<SequenceTask> task = std::move(sequence.task_);
    task->started = true;
    task->runner = runner;
    if (runner) runner->hasSequences_ = true;
    if (task->owner) task->owner->hasSequences_ = true;
    tasks().push_back(task);
    task->Resume();
    // Spares a pass over the list if the sequence ended without waiting. If it started others that
    // still follow it, a later Tidy removes it.
    if (task->done && walking == 0 && tasks().back() == task) tasks().pop_back();
    return SequenceHandle(task);
}

SequenceHandle RunSequence(Sequence sequence) {
    return SequenceTask::Start(std::move(sequence), nullptr);
}

void SequenceRunner::RunDue() {
    Walk([](SequenceTask& task) { return task.Ready(); });
}

void SequenceRunner::RunFixed() {
    // Counted before the walk: a sequence resumed in step 8 that waits again records 8, and 8 < 8
    // keeps it waiting until step 9.
    ++fixedSteps;
    Walk([](const SequenceTask& task) { return task.wait == SequenceTask::Wait::Fixed && task.askedAt < fixedSteps; });
}

void SequenceRunner::RunEndOfFrame() {
    ++frameEnds;
    Walk(
        [](const SequenceTask& task) { return task.wait == SequenceTask::Wait::FrameEnd && task.askedAt < frameEnds; });
}

template <class Match>
static void StopWhere(Match match) {
    ++walking;  // the destructor of a local may stop other sequences
    for (size_t i = 0; i < tasks().size(); ++i)
        if (std::shared_ptr<SequenceTask> task = tasks()[i]; !task->done && match(*task)) task->Stop();
    --walking;
    Tidy();
}

void SequenceRunner::StopRunBy(const Component& runner) {
    StopWhere([&](const SequenceTask& task) { return task.runner.get() == &runner; });
}

void SequenceRunner::StopTiedTo(const Component& component) {
    StopWhere(
        [&](const SequenceTask& task) { return task.runner.get() == &component || task.owner.get() == &component; });
}

void SequenceRunner::StopAll() {
    // Sequences that begin during the stopping are appended and reached by the same loop.
    StopWhere([](const SequenceTask&) { return true; });
}

size_t SequenceRunner::running() {
    return size_t(std::count_if(tasks().begin(), tasks().end(), [](auto& task) { return !task->done; }));
}

}  // namespace engine
