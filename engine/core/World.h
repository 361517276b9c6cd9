// The game world and its frame, which runs everything that is alive in a fixed order.
//
//     World world;                 // one at a time; Scenes, Time and components belong to it
//     world.Frame(1 / 60.0f);      // tests choose their own steps
//
// Other modules of the engine add their steps by `OnPhase`:
//
//     world.OnPhase(Phase::Tweens, "tweens", [] { Tweens::Advance(Time::delta()); });
#pragma once

#include "engine/core/HookList.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

namespace engine {

enum class Phase {
    Begin,   // runs work posted by other threads, delivers log lines, loads scenes, advances the clocks
    Fixed,   // fixed steps, then the sequences that wait for them
    Update,  // Start hooks, Update hooks
    Tweens,
    Sequences,  // delayed calls, due sequences
    Animators,
    Sequencer,
    LateUpdate,  // Start hooks of components created after the phase Update; then all LateUpdate hooks
    Particles,
    Interface,   // layout and meshes of the user interface
    Cameras,     // cameras draw, in the order of their depth
    EndOfFrame,  // sequences that wait for EndOfFrame
    Destructions,
    Count
};

class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    static World& current();
    static bool exists();

    // Runs one frame. `seconds` is the real time since the last one.
    void Frame(float seconds);

    // Adds a step that runs in this phase of every frame, after the core's own part of the phase. An error is logged.
    void OnPhase(Phase phase, std::string what, std::function<void()> step);

    // Notify every component that the program was paused or resumed, or that it gained or lost the focus.
    void Pause(bool paused);
    void Focus(bool focused);
    // Announces the end of the program: every component is notified once, before anything is destroyed.
    void Quit();
    bool quitAsked() const { return quitAsked_; }
    // fired when the program was paused or resumed, after the components were notified
    Signal<void(bool paused)> pausing;
    // Fired on the main thread when the system reports that memory is low.
    static Signal<void()> lowMemory;
    static Signal<void()> quitting;  // fired when the program is about to end, after the components were notified

    // While an Assembly exists, new objects get their place in the hierarchy, but no hook runs. When the last one ends,
    // all due hooks run, parents first, components in order.
    class Assembly {
    public:
        Assembly();
        ~Assembly() noexcept(false);
    };

    size_t objectCount() const { return objectCount_; }

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    friend class Transform;
    friend class TreeBuilder;
    friend void Destroy(Object&, float);
    friend void DestroyImmediate(Object&);

    struct DelayedCall {
        Ref<Component> component;
        std::string operation;
        double due;
        float interval;  // seconds between repeated calls; 0 or less: called only once
    };
    struct DelayedDestruction {
        Ref<Object> object;
        double due;
    };

    // Keeps hooks from running on a component until it is filled. If filling it throws, the component is destroyed.
    class Filling {
    public:
        explicit Filling(Component& component) : component_(component), serial_(std::exchange(component.serial_, -1)) {}
        ~Filling();

    private:
        Component& component_;
        int64_t serial_;
        int errors_ = std::uncaught_exceptions();
    };

    void AdvanceClocks(double seconds);
    void RunFixedSteps();
    void RunStarts();
    void RunDelayedCalls();
    void RunDestructions();
    void RunSteps(Phase phase);
    template <class Visit>
    void ForEachComponent(Visit visit);

    // Calls Awake, OnEnable or OnDisable if the component needs it, after the component or its object was switched on
    // or off.
    void Refresh(Component& component);
    void TurnOn(Component& component);
    void TurnOff(Component& component);
    void Kill(SceneObject& object);
    void Kill(Component& component);
    void Silence(SceneObject& object);  // keeps all further hooks from running on the object and its descendants
    void RunDestroyHook(Component& component);

    std::array<HookList, 3> hooks_{HookList(0), HookList(1), HookList(2)};
    std::vector<Ref<Component>> startQueue_;
    std::vector<DelayedCall> delayedCalls_;
    std::vector<DelayedDestruction> destructions_;
    std::vector<std::unique_ptr<Object>> graveyard_;  // destroyed, but perhaps still on the call stack
    // A deque, whose entries never move: a running step may add others.
    std::array<std::deque<std::pair<std::string, std::function<void()>>>, size_t(Phase::Count)> steps_;
    std::vector<Ref<Component>> assembled_;
    int assembling_ = 0;
    int64_t nextSerial_ = 0;
    size_t objectCount_ = 0;
    bool quitAsked_ = false;
};

}  // namespace engine
