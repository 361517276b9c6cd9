// The frame: runs everything that lives, in the order the house keeps.
//
//     World world;                 // one at a time; Scenes, Time and components belong to it
//     world.Frame(1 / 60.0f);      // tests choose their own steps
//
// Other rooms of the engine take their place in it by `OnPhase`:
//
//     world.OnPhase(Phase::Tweens, "tweens", [] { Tweens::Advance(Time::delta()); });
#pragma once

#include "engine/core/HookList.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

namespace engine {

enum class Phase {
    Begin,   // worker queues, log lines, scene loads, clocks
    Fixed,   // fixed steps, then the sequences that wait for them
    Update,  // start hooks, update hooks
    Tweens,
    Sequences,  // delayed calls, due sequences
    Animators,
    Sequencer,
    LateUpdate,  // start hooks of what was made since, late hooks
    Particles,
    Interface,   // layout and meshes
    Cameras,     // by depth
    EndOfFrame,  // sequences that wait for it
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

    // One frame, `seconds` of real time after the last.
    void Frame(float seconds);

    // Runs at its phase every frame, after the core's own part of that phase; an error is logged.
    void OnPhase(Phase phase, std::string what, std::function<void()> step);

    // Notices to every component.
    void Pause(bool paused);
    void Focus(bool focused);
    // Asks for the end: every component hears of it once, before anything is destroyed.
    void Quit();
    bool quitAsked() const { return quitAsked_; }
    Signal<void(bool paused)> pausing;  // after the components' notice
    // Answered once a day of low memory; any thread.
    static Signal<void()> lowMemory;
    static Signal<void()> quitting;  // after the components' notice

    // While one of these lives, new objects are complete in hierarchy and placement but no hook runs; then all run,
    // parents first, components in order.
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
        float interval;  // below 0: once
    };
    struct DelayedDestruction {
        Ref<Object> object;
        double due;
    };

    // No hook runs on it until it is filled; what can't be filled goes.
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

    // Brings a component's hooks in line with its switches.
    void Refresh(Component& component);
    void TurnOn(Component& component);
    void TurnOff(Component& component);
    void Kill(SceneObject& object);
    void Kill(Component& component);
    void Silence(SceneObject& object);  // no hook will run on it any more
    void RunDestroyHook(Component& component);

    std::array<HookList, 3> hooks_{HookList(0), HookList(1), HookList(2)};
    std::vector<Ref<Component>> startQueue_;
    std::vector<DelayedCall> delayedCalls_;
    std::vector<DelayedDestruction> destructions_;
    std::vector<std::unique_ptr<Object>> graveyard_;  // dead, but perhaps still on the stack
    // A running step may add others, so they never move.
    std::array<std::deque<std::pair<std::string, std::function<void()>>>, size_t(Phase::Count)> steps_;
    std::vector<Ref<Component>> assembled_;
    int assembling_ = 0;
    int64_t nextSerial_ = 0;
    double fixedBehind_ = 0;
    size_t objectCount_ = 0;
    bool quitAsked_ = false;
};

}  // namespace engine
