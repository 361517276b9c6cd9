// Work that spans frames and reads from top to bottom.
//
//     Sequence Installer::Install(std::vector<std::string> bundles) {   // arguments by value
//         for (const std::string& bundle : bundles) co_await Copy(bundle);
//         co_await Seconds(0.5f);
//         states_->Change(eApplicationState::eLoading);
//     }
//     SequenceHandle handle = StartSequence(Install(names));            // runs up to its first wait, then returns
//
// A sequence can wait for NextFrame(), Seconds(n), FixedStep(), EndOfFrame(), another Sequence (whose error is rethrown
// here), a SequenceHandle, Until(condition), and anything with `bool isDone()`, such as a request or a load, given by
// pointer, shared pointer or Ref. Waits for a frame or a time always suspend; waiting for something that is already
// done costs no frame. Whatever isn't done is polled once per frame, in the order in which the sequences began.
//
// A member function's sequence ends with its component, and with the component or object that runs it. Members of plain
// objects take a pointer that keeps the object alive: `static Sequence Run(std::shared_ptr<Loader> self)`, started by
// `RunSequence(Run(self))`. Stopping a sequence destroys its locals, with their files and requests.
#pragma once

#include "engine/core/Object.h"

namespace engine {

class Component;
class SequenceTask;

struct NextFrame {};
struct FixedStep {};
struct EndOfFrame {};
struct Seconds {
    float seconds;
    explicit Seconds(float seconds) : seconds(seconds) {}
};

// Returned when a sequence is started. The sequence may have ended already; the handle can still be stored, waited for
// and stopped.
class SequenceHandle {
public:
    SequenceHandle() = default;
    explicit SequenceHandle(std::shared_ptr<SequenceTask> task) : task_(std::move(task)) {}
    bool isDone() const;      // ended or stopped; true if the handle is empty
    bool wasStopped() const;  // stopped before its end
    // Allowed at any time, also after the end. A sequence that stops itself finishes the current step, up to its next
    // wait.
    void Stop() const;
    explicit operator bool() const { return task_ != nullptr; }
    friend bool operator==(const SequenceHandle&, const SequenceHandle&) = default;

private:
    friend class SequenceTask;
    std::shared_ptr<SequenceTask> task_;
};

// What a coroutine returns: a sequence that hasn't been started yet.
class [[nodiscard]] Sequence {
public:
    explicit Sequence(std::shared_ptr<SequenceTask> task) : task_(std::move(task)) {}
    Sequence(Sequence&&) = default;
    Sequence& operator=(Sequence&&) = default;
    ~Sequence();

private:
    friend class SequenceTask;
    friend class SequenceRunner;
    std::shared_ptr<SequenceTask> task_;
};

// Starts a sequence that belongs to no object: it goes on while objects are inactive and across scene loads.
SequenceHandle RunSequence(Sequence sequence);

// The state of one sequence, shared by its handle, the sequence that waits for it and the runner.
class SequenceTask : public std::enable_shared_from_this<SequenceTask> {
public:
    enum class Wait : uint8_t { Start, Frame, Time, Fixed, FrameEnd, Poll };

    bool done = false, stopped = false, stopAsked = false, onStack = false, started = false;
    bool awaited = false;  // another sequence waits for the end, and receives the error
    Wait wait = Wait::Start;
    int64_t askedAt = 0;  // number of the frame, fixed step or frame end in which the wait began
    double due = 0;
    bool (*ready)(void*) = nullptr;  // for Wait::Poll: returns whether the wait is over; called with `waiter`
    void* waiter = nullptr;
    std::coroutine_handle<> coroutine;
    std::exception_ptr error;
    // the component whose member function the sequence is; null for other functions
    Ref<Component> owner;
    Ref<Component> runner;                 // the component that runs it; null if started by RunSequence
    std::shared_ptr<SequenceTask> nested;  // the sequence that this one started and waits for; stopped together with it
    // Set if a step of this sequence has stopped the sequence that waits for it. Keeps the waiting sequence's locals
    // alive until the step ends, since the step may still use them.
    std::shared_ptr<SequenceTask> outer;

    void Resume();
    void Stop();
    bool Ready();

    static SequenceHandle Start(Sequence sequence, const Ref<Component>& runner);
    static std::shared_ptr<SequenceTask>& Of(const SequenceHandle& handle) {
        return const_cast<SequenceHandle&>(handle).task_;
    }
    static std::shared_ptr<SequenceTask>& Of(Sequence& sequence) { return sequence.task_; }
    static void Rethrow(SequenceTask& task);

    void WaitFor(Wait kind, double seconds = 0);

private:
    void DestroyLocals();
};

// Runs and stops the sequences; called by the frame.
class SequenceRunner {
public:
    static void RunDue();
    static void RunFixed();
    static void RunEndOfFrame();
    // Stops the sequences that the component runs. Called by StopAllSequences, and when the component's object was
    // deactivated.
    static void StopRunBy(const Component& runner);
    // Stops the sequences that the component runs, and those that are its member functions. Called before it is
    // destroyed.
    static void StopTiedTo(const Component& component);
    static void StopAll();
    static size_t running();
};

namespace detail {

template <class T>
bool IsDone(const T& thing) {
    if constexpr (requires { thing.isDone(); })
        return thing.isDone();
    else
        return !thing || thing->isDone();  // a released or destroyed object will never change, so it counts as done
}

template <class T>
concept Waitable = requires(const T& thing) {
    { IsDone(thing) } -> std::convertible_to<bool>;
};

struct TimedWait {
    SequenceTask* task;
    SequenceTask::Wait kind;
    double seconds = 0;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) { task->WaitFor(kind, seconds); }
    void await_resume() const {}
};

template <class T>
struct PolledWait {
    SequenceTask* task;
    T thing;
    std::exception_ptr error{};  // thrown by isDone
    bool await_ready() {
        if constexpr (std::is_same_v<T, SequenceHandle>)
            if (SequenceTask::Of(thing)) SequenceTask::Of(thing)->awaited = true;
        return IsDone(thing);
    }
    void await_suspend(std::coroutine_handle<>) {
        task->ready = [](void* self) {
            auto* wait = static_cast<PolledWait*>(self);
            try {
                return IsDone(wait->thing);
            } catch (const std::exception&) {
                wait->error = std::current_exception();
                return true;
            }
        };
        task->waiter = this;
        task->WaitFor(SequenceTask::Wait::Poll);
    }
    void await_resume() {
        if (error) std::rethrow_exception(error);
        if constexpr (std::is_same_v<T, SequenceHandle>)
            if (SequenceTask::Of(thing)) SequenceTask::Rethrow(*SequenceTask::Of(thing));
    }
    // If the waiting sequence was stopped, nobody receives a later error, so it has to be logged.
    ~PolledWait() {
        if constexpr (std::is_same_v<T, SequenceHandle>)
            if (SequenceTask::Of(thing) && !SequenceTask::Of(thing)->done) SequenceTask::Of(thing)->awaited = false;
    }
};

struct NestedWait {
    SequenceTask* task;
    Sequence sequence;
    std::shared_ptr<SequenceTask> child{};
    bool await_ready() {
        child = SequenceTask::Of(sequence);
        child->awaited = true;
        task->nested = child;
        SequenceTask::Start(std::move(sequence), task->runner);
        return child->done;
    }
    void await_suspend(std::coroutine_handle<>) {
        task->ready = [](void* self) { return static_cast<NestedWait*>(self)->child->done; };
        task->waiter = this;
        task->WaitFor(SequenceTask::Wait::Poll);
    }
    void await_resume() {
        task->nested.reset();
        SequenceTask::Rethrow(*child);
    }
};

class SequencePromise {
public:
    template <class... A>
    explicit SequencePromise(A&... arguments) : task_(std::make_shared<SequenceTask>()) {
        if constexpr (sizeof...(A) > 0) TakeOwner(arguments...);
    }

    Sequence get_return_object() {
        task_->coroutine = std::coroutine_handle<SequencePromise>::from_promise(*this);
        return Sequence(task_);
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept {
        task_->done = true;
        return {};
    }
    void return_void() {}
    void unhandled_exception() { task_->error = std::current_exception(); }

    TimedWait await_transform(NextFrame) { return {task_.get(), SequenceTask::Wait::Frame}; }
    TimedWait await_transform(FixedStep) { return {task_.get(), SequenceTask::Wait::Fixed}; }
    TimedWait await_transform(EndOfFrame) { return {task_.get(), SequenceTask::Wait::FrameEnd}; }
    TimedWait await_transform(Seconds wait) { return {task_.get(), SequenceTask::Wait::Time, wait.seconds}; }
    NestedWait await_transform(Sequence&& sequence) { return {task_.get(), std::move(sequence)}; }
    template <Waitable T>
    auto await_transform(T&& thing) {
        // Stores a copy of `thing`. If it can't be copied, a pointer will do: it is then a local or a member of the
        // waiting sequence, and outlives the wait.
        if constexpr (std::is_constructible_v<std::decay_t<T>, T&&>)
            return PolledWait<std::decay_t<T>>{task_.get(), std::forward<T>(thing)};
        else
            return PolledWait<std::decay_t<T>*>{task_.get(), &thing};
    }

private:
    template <class First, class... Rest>
    void TakeOwner(First& first, Rest&...) {
        if constexpr (std::is_class_v<First> && std::is_convertible_v<First*, const Component*>) {
            task_->owner = Ref<Component>(const_cast<std::remove_const_t<First>*>(&first));
        }
    }
    std::shared_ptr<SequenceTask> task_;
};

// SafeArguments checks that a sequence takes its arguments by value. References, and the captures of lambdas, may die
// before the sequence ends. Only the component behind `this` may be a reference, because the sequence ends with it.
template <class T>
concept IsComponent = std::is_convertible_v<std::remove_cvref_t<T>*, const Component*>;
template <class... A>
struct SafeArguments : std::true_type {};
template <class First, class... Rest>
struct SafeArguments<First, Rest...>
    : std::bool_constant<(!std::is_reference_v<First> || IsComponent<First>) && (!std::is_reference_v<Rest> && ...)> {};

}  // namespace detail

// Waits until the condition returns true. It is checked once per frame.
//
//     co_await Until([this] { return ready_; });
template <class F>
struct Until {
    mutable F condition;
    explicit Until(F condition) : condition(std::move(condition)) {}
    bool isDone() const { return condition(); }
};

}  // namespace engine

template <class... A>
struct std::coroutine_traits<engine::Sequence, A...> {
    static_assert(
        engine::detail::SafeArguments<A...>::value,
        "a sequence takes its arguments by value, and is a member of a component or a free or static function");
    using promise_type = engine::detail::SequencePromise;
};
