#include "engine/core/World.h"

#include "engine/core/Errors.h"
#include "engine/core/FrameCosts.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/Sequence.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

World* theWorld = nullptr;
// How far the real time was ahead of the unscaled one when the program was paused; unset while it runs.
std::optional<double> leadAtPause;

template <class Call>
void Guarded(Component& component, const char* what, Call call) {
    try {
        call();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("{} of {}", what, component.Describe()));
    }
}

}  // namespace

Signal<void()> World::lowMemory;
Signal<void()> World::quitting;

// ---- the world and its frame

World::World() {
    if (theWorld) throw InvalidOperation("there is a world already");
    theWorld = this;
    leadAtPause.reset();
    Time::fixedTime_ = Time::now_.time;
    MainThread::Adopt();
    RegisterCoreTypes();
}

World::~World() {
    if (!quitAsked_) Quit();
    SequenceRunner::StopAll();
    Scenes::Reset();
    SequenceRunner::StopAll();
    while (!graveyard_.empty()) std::exchange(graveyard_, {}).clear();
    theWorld = nullptr;
}

World& World::current() {
    if (!theWorld) throw InvalidOperation("there is no world");
    return *theWorld;
}

bool World::exists() {
    return theWorld != nullptr;
}

void World::OnPhase(Phase phase, std::string what, std::function<void()> step) {
    steps_[size_t(phase)].emplace_back(std::move(what), std::move(step));
}

void World::RunSteps(Phase phase) {
    for (size_t i = 0; i < steps_[size_t(phase)].size(); ++i) {
        auto& [what, step] = steps_[size_t(phase)][i];
        try {
            FrameCosts::Measure(what.c_str(), nullptr, step);
        } catch (const std::exception& e) {
            LogException(e, what);
        }
    }
}

void World::Frame(float seconds) {
    ++Time::frameCount_;
    MainThread::Drain();
    Log::Drain();
    Scenes::CarryOut();
    AdvanceClocks(seconds);
    RunSteps(Phase::Begin);
    RunFixedSteps();
    RunStarts();
    hooks_[1].Run<&Component::Update>("Update");
    RunSteps(Phase::Update);
    RunSteps(Phase::Tweens);
    RunDelayedCalls();
    FrameCosts::Measure("sequences", nullptr, [] { SequenceRunner::RunDue(); });
    RunSteps(Phase::Sequences);
    RunSteps(Phase::Animators);
    RunSteps(Phase::Sequencer);
    RunStarts();
    hooks_[2].Run<&Component::LateUpdate>("LateUpdate");
    RunSteps(Phase::LateUpdate);
    RunSteps(Phase::Particles);
    RunSteps(Phase::Interface);
    RunSteps(Phase::Cameras);
    SequenceRunner::RunEndOfFrame();
    RunSteps(Phase::EndOfFrame);
    RunDestructions();
    RunSteps(Phase::Destructions);
}

void World::AdvanceClocks(double seconds) {
    Time::now_.unscaledDelta = seconds;
    Time::now_.unscaledTime += seconds;
    Time::now_.delta = seconds * Time::scale_;
    Time::now_.time += Time::now_.delta;
}

void World::RunStarts() {
    static std::vector<Ref<Component>> spare;  // static to keep its capacity
    std::vector<Ref<Component>> queue = std::exchange(spare, {});
    queue.swap(startQueue_);
    std::sort(queue.begin(), queue.end(), [](const Ref<Component>& a, const Ref<Component>& b) {
        const Component *left = a.get(), *right = b.get();
        if (!left || !right) return !left && right;
        return std::pair(left->type().order, left->serial_) < std::pair(right->type().order, right->serial_);
    });
    for (const Ref<Component>& each : queue) {
        Component* component = each.get();
        if (!component) continue;
        component->startQueued_ = false;
        if (!component->on_ || component->started_) continue;
        component->started_ = true;
        Guarded(*component, "Start", [&] { component->Start(); });
        if (component->alive() && component->on_ && component->started_)
            for (HookList& hooks : hooks_) hooks.Set(*component, true);
    }
    queue.clear();
    spare = std::move(queue);
}

void World::RunDelayedCalls() {
    for (size_t i = 0, count = delayedCalls_.size(); i < count; ++i) {  // calls added meanwhile wait for the next frame
        while (delayedCalls_[i].component && delayedCalls_[i].due <= Time::exactTime()) {
            DelayedCall call = delayedCalls_[i];  // the list may grow inside the call
            if (call.interval > 0)
                delayedCalls_[i].due += call.interval;
            else
                delayedCalls_[i].component = nullptr;
            Guarded(*call.component, call.operation.c_str(), [&] { Call(*call.component, call.operation); });
        }
    }
    std::erase_if(delayedCalls_, [](const DelayedCall& call) { return !call.component; });
}

void World::RunDestructions() {
    for (size_t i = 0; i < destructions_.size(); ++i) {
        if (destructions_[i].due > Time::exactTime()) continue;
        Ref<Object> object = std::exchange(destructions_[i].object, nullptr);
        if (object) DestroyImmediate(*object);
    }
    std::erase_if(destructions_, [](const DelayedDestruction& each) { return !each.object; });
    static std::vector<std::unique_ptr<Object>> buried;  // static to keep its capacity
    while (!graveyard_.empty()) {                        // destructors may destroy further objects
        buried.swap(graveyard_);
        buried.clear();
    }
}

// ---- components, from Awake to OnDestroy

// Values of Component::serial_ that keep a component from being enabled while it is destroyed: with its whole tree, or
// alone. A hook can save a component from the end of its tree by moving it out of the tree.
constexpr int64_t endsWithTree = -1, endsAlone = -2;

World::Assembly::Assembly() {
    ++World::current().assembling_;
}

World::Assembly::~Assembly() noexcept(false) {
    World& world = World::current();
    if (--world.assembling_ > 0) return;
    std::vector<Ref<Component>> assembled = std::exchange(world.assembled_, {});
    for (const Ref<Component>& component : assembled)
        if (component) world.Refresh(*component);
}

World::Filling::~Filling() {
    component_.serial_ = serial_;
    if (std::uncaught_exceptions() > errors_ && &component_ != &component_.transform()) current().Kill(component_);
}

void World::Refresh(Component& component) {
    if (component.serial_ < 0) return;  // the component is being filled or destroyed
    if (assembling_ > 0) {
        assembled_.push_back(&component);
        return;
    }
    bool active = component.sceneObject_->activeInHierarchy_;
    if (active && !component.awake_) {
        component.awake_ = true;
        Guarded(component, "Awake", [&] { component.Awake(); });
    }
    if (!component.alive()) return;
    bool on = component.activeAndEnabled() && component.awake_;
    if (on && !component.on_) TurnOn(component);
    if (!on && component.on_) TurnOff(component);
}

void World::TurnOn(Component& component) {
    component.on_ = true;
    Guarded(component, "OnEnable", [&] { component.OnEnable(); });
    if (!component.alive() || !component.on_) return;
    if (component.started_)
        for (HookList& hooks : hooks_) hooks.Set(component, true);
    else if (!std::exchange(component.startQueued_, true))
        startQueue_.push_back(&component);
}

void World::TurnOff(Component& component) {
    component.on_ = false;
    for (HookList& hooks : hooks_) hooks.Set(component, false);
    Guarded(component, "OnDisable", [&] { component.OnDisable(); });
}

void World::RunDestroyHook(Component& component) {
    // if a hook saves the component from its destruction, its hooks run again from Awake on
    component.started_ = false;
    if (std::exchange(component.awake_, false)) Guarded(component, "OnDestroy", [&] { component.OnDestroy(); });
}

void World::Kill(Component& component) {
    if (!component.alive()) return;
    component.serial_ = endsAlone;
    if (component.on_) TurnOff(component);
    RunDestroyHook(component);
    if (component.alive() && component.hasSequences_) SequenceRunner::StopTiedTo(component);
    if (!component.alive()) return;  // it destroyed itself in its own hook
    for (HookList& hooks : hooks_) hooks.Remove(component);
    component.EndLife();
    auto& siblings = component.sceneObject_->components_;
    auto place = std::find_if(siblings.begin(), siblings.end(), [&](auto& each) { return each.get() == &component; });
    graveyard_.push_back(std::move(*place));
    siblings.erase(place);
}

void World::Silence(SceneObject& object) {
    object.ForEachInTree([](SceneObject& each) {
        for (auto& component : each.components_) component->awake_ = component->on_ = false;
    });
}

void World::Kill(SceneObject& object) {
    if (!object.alive()) return;
    // Runs the disable hooks of the whole tree, then the destroy hooks, then stops sequences. Each of them may change
    // the tree, so all loops go over Refs. Components that hooks add get their own hooks in the next round; those that
    // hooks move out of the tree live on.
    std::vector<Ref<Component>> all;
    // a hook has moved components out of the tree; their hooks may move out others, so another round is needed
    bool hasSaved = false;
    for (int round = 0; round < 100 && object.alive(); ++round) {
        const size_t before = all.size();
        object.ForEachInTree([&](SceneObject& each) {
            for (auto& component : each.components_)
                if (component->awake_ || component->hasSequences_) all.push_back(component.get());
        });
        const std::span components = std::span(all).subspan(before);
        if (components.empty() && !std::exchange(hasSaved, false)) break;
        auto isInside = [&](Component& each) { return each.transform().IsChildOf(*object.transform_); };
        for (const Ref<Component>& component : components)
            if (component && component->on_ && isInside(*component)) TurnOff(*component);
        for (const Ref<Component>& component : components) {
            // a hook has enabled it again
            if (component && component->on_ && isInside(*component)) TurnOff(*component);
            if (!component || !isInside(*component)) continue;
            // from here on, the component can't be enabled unless a hook moves it out of the tree
            if (component->serial_ >= 0) component->serial_ = endsWithTree;
            RunDestroyHook(*component);
        }
        for (const Ref<Component>& component : components)
            if (component && isInside(*component) && std::exchange(component->hasSequences_, false))
                SequenceRunner::StopTiedTo(*component);
        for (Ref<Component>& component : all) {
            if (!component || isInside(*component)) continue;
            hasSaved = true;
            if (component->serial_ == endsWithTree) component->serial_ = nextSerial_++;
            Refresh(*std::exchange(component, nullptr));  // a hook has moved it out of the tree
        }
    }
    if (!object.alive()) return;
    object.transform_->Detach();
    for (SceneObject* each : object.Tree()) {
        each->transform_->TellMoved();  // notifies watchers of the transform, which then notice that it is gone
        for (auto& component : each->components_) {
            if (component->hasSequences_) SequenceRunner::StopTiedTo(*component);
            for (HookList& hooks : hooks_) hooks.Remove(*component);
            component->EndLife();
        }
        each->EndLife();
        graveyard_.emplace_back(each);
    }
}

void Destroy(Object& object, float seconds) {
    World::current().destructions_.push_back({&object, seconds > 0 ? Time::exactTime() + seconds : 0});
}

void DestroyImmediate(Object& object) {
    auto* component = dynamic_cast<Component*>(&object);
    auto* sceneObject =
        component && component->alive() ? &component->sceneObject() : dynamic_cast<SceneObject*>(&object);
    if (sceneObject && sceneObject->isTemplate())
        LogError("\"{}\" can't be destroyed: it is part of a template", object.name());
    else if (component && component->alive() && component == &sceneObject->transform())
        LogError("\"{}\" can't lose its transform; destroy the object instead", object.name());
    else if (component)
        World::current().Kill(*component);
    else if (sceneObject)
        World::current().Kill(*sceneObject);
    else if (object.alive())
        object.Dispose();
}

// ---- notifying all components: pause, focus, quit

template <class Visit>
void World::ForEachComponent(Visit visit) {
    std::vector<Ref<Component>> all;
    auto collect = [&](const Scene& scene) {
        for (SceneObject* root : scene.roots())
            root->ForEachInTree([&](SceneObject& object) {
                for (auto& component : object.components_)
                    if (component->awake_) all.push_back(component.get());
            });
    };
    for (auto& scene : Scenes::all()) collect(*scene);
    collect(Scenes::persistent());
    for (const Ref<Component>& component : all)
        if (component) visit(*component);
}

void World::Pause(bool paused) {
    // No frame runs while a phone shows another program, but cool-downs go on: the unscaled time catches up. The next
    // frame is no longer than usual.
    const double lead = Time::realTime() - Time::now_.unscaledTime;
    if (!paused && leadAtPause) Time::now_.unscaledTime += std::max(lead - *leadAtPause, 0.0);
    if (!paused || !leadAtPause) leadAtPause = paused ? std::optional(lead) : std::nullopt;

    ForEachComponent([&](Component& component) {
        if (component.sceneObject().activeInHierarchy())
            Guarded(component, "OnApplicationPause", [&] { component.OnApplicationPause(paused); });
    });
    pausing.Fire(paused);
}

void World::Focus(bool focused) {
    ForEachComponent([&](Component& component) {
        if (component.sceneObject().activeInHierarchy())
            Guarded(component, "OnApplicationFocus", [&] { component.OnApplicationFocus(focused); });
    });
}

void World::Quit() {
    if (std::exchange(quitAsked_, true)) return;
    ForEachComponent(
        [](Component& component) { Guarded(component, "OnApplicationQuit", [&] { component.OnApplicationQuit(); }); });
    quitting.Fire();
}

}  // namespace engine
