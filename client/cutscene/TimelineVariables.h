// Named variables of a cut-scene. Clips use them to pass objects to other clips, and tracks to find their bindings. The
// component must be on the director's object or a parent of it.
//
//     variables.SetAction("boss", [](const Variant& boss) { ... });      // called after each assignment
//     variables.Set("boss", &golem);
//     Creature* boss = variables.Get<Creature>("boss");                  // null once the golem has despawned
//
// Creature objects are pooled. A variable or track binding becomes null when the stored creature returns to the pool,
// even if its object is reused.
#pragma once

#include "client/Common.h"
#include "engine/core/Signal.h"
#include "engine/sequencer/Director.h"

namespace client {

class TimelineVariables : public Component, public CutSceneVariables {
public:
    // Sets a variable. Ignores an empty name. Nil is a valid value.
    void Set(const std::string& name, const Variant& value);
    // Sets a callback for changes of a variable. It stays registered as long as this component exists.
    void SetAction(const std::string& name, Delegate<void(const Variant&)> callback);

    // Returns the value of a variable, or nil if there is no such variable.
    Variant Get(const std::string& name) const;
    // Returns the object in a variable. Returns null if the variable doesn't exist, is nil, or its object no longer
    // exists. Throws WrongType if it has another type.
    template <class T>
    T* Get(const std::string& name) const {
        T* value = nullptr;
        TryGet(name, value);
        return value;
    }
    // Gets the object in a variable. Returns whether the variable exists, even if its value is nil.
    template <class T>
    bool TryGet(const std::string& name, T*& value) const {
        const Variant* stored = FindVariable(name);
        Object* object = stored ? ObjectIn(*stored) : nullptr;
        value = dynamic_cast<T*>(object);
        if (stored && !value && (object || !HoldsObject(*stored))) stored->ThrowWrongType(engine::NameOf(typeid(T)));
        return stored;
    }

    const Variant* FindVariable(const std::string& name) const override;
    void WatchVariable(const std::string& name, Delegate<void(const Variant&)> changed) override {
        SetAction(name, std::move(changed));
    }
    void SetVariable(const std::string& name, const Variant& value) override { Set(name, value); }

    // Converts a creature to a reference that becomes invalid when the creature returns to its pool. Other values are
    // returned unchanged.
    static Variant Lasting(const Variant& value);

    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(TimelineVariables, (Component), (), (), ())

private:
    // whether the value is an object; also true for nil and destroyed objects
    static bool HoldsObject(const Variant& value);

    std::map<std::string, Variant> variables;
    std::map<std::string, Signal<void(const Variant&)>> variableChangeAction;
};

}  // namespace client
