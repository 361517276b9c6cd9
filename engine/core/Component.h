// Base class of everything that gives behaviour to a scene object. Override the hooks you need, describe the class in
// one line, register it once, and add it:
//
//     class Orbit : public Component {
//     public:
//         Ref<Transform> target;
//         float speed = 90;  // degrees in a second
//         void Update() override { transform().RotateAround(target->position(), Vec3::up, speed * Time::delta()); }
//         BOOST_DESCRIBE_CLASS(Orbit, (Component), (target, speed), (), ())
//     };
//     Register<Orbit>("Game.Orbit");  // in a function such as RegisterPhysicsTypes
//     object.AddComponent<Orbit>().target = &planet.transform();
//
// Hooks come in pairs, and each call is a catch boundary: an error is logged with the component's name, the component
// stays enabled, and all other components still get their calls.
#pragma once

#include "engine/core/BlockPool.h"
#include "engine/core/Object.h"
#include "engine/core/Sequence.h"

namespace engine {

class SceneObject;
class Transform;
class Type;
class World;

class Component : public Object {
public:
    SceneObject& sceneObject() const { return *sceneObject_; }
    Transform& transform() const;
    const Type& type() const { return *type_; }
    // A component shares the name of its object.
    const std::string& name() const override;
    void SetName(std::string name) override;
    // Returns a text for logs, such as: Orbit on "Moon".
    std::string Describe() const;

    // Whether the component itself is enabled; its object may still be inactive. SetEnabled calls OnEnable or OnDisable
    // before it returns.
    bool enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool activeAndEnabled() const;

    // Runs inside the call that adds the component or first activates its object.
    virtual void Awake() {}
    virtual void OnEnable() {}
    // Runs once, while the component is enabled, before the first of its frame hooks.
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    // These three are called even if the component is disabled, as long as its object is active; OnApplicationQuit also
    // if the object is inactive.
    virtual void OnApplicationPause(bool paused) {}
    virtual void OnApplicationFocus(bool focused) {}
    virtual void OnApplicationQuit() {}

    SequenceHandle StartSequence(Sequence sequence);
    void StopAllSequences();

    // Calls an operation by its name after `seconds` of game time, even if the object is inactive by then. Dropped when
    // the component is destroyed.
    void Invoke(const std::string& operation, float seconds);
    void InvokeRepeating(const std::string& operation, float seconds, float interval);
    void CancelInvoke(const std::string& operation = {});  // without a name: all delayed calls of this component

    template <class T>
    T* GetComponent() const;  // searches the same object

    // Components of the same size lie side by side in memory.
    static void* operator new(size_t size) { return BlockPool::Take(size); }
    static void operator delete(void* block, size_t size) { BlockPool::Give(block, size); }

    BOOST_DESCRIBE_CLASS(Component, (), (SetEnabled), (), ())

    ~Component() override;

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class World;
    friend class SequenceTask;
    friend class HookList;
    friend class TreeBuilder;

    SceneObject* sceneObject_ = nullptr;
    const Type* type_ = nullptr;
    bool enabled_ = true;
    bool awake_ = false;  // Awake has begun
    bool on_ = false;     // OnEnable was called, OnDisable not yet
    bool started_ = false;
    bool startQueued_ = false;
    bool hasSequences_ = false;
    // the component's index in each of the frame's three hook lists; -1: not in that list
    std::array<int32_t, 3> places_{-1, -1, -1};
    int64_t serial_ = 0;  // order of creation; negative while no hook may run
};

}  // namespace engine
