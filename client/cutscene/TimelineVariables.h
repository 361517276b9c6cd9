// Named values of a cut-scene: by these its clips hand each other what they have found or made, and tracks are bound.
// Scenes and templates put it on the director's object or above.
//
//     variables.SetAction("boss", [](const Variant& boss) { ... });      // after each store
//     variables.Set("boss", &golem);
//     Creature* boss = variables.Get<Creature>("boss");                  // none once that golem has gone
//
// Creatures are reused: a variable, or a track that is bound to one, means the life in which it was stored.
#pragma once

#include "client/Common.h"
#include "engine/core/Signal.h"
#include "engine/sequencer/Director.h"

namespace client {

class TimelineVariables : public Component, public CutSceneVariables {
public:
    // Without a name nothing is stored. A nil is a value, too.
    void Set(const std::string& name, const Variant& value);
    // Listeners stay as long as this does.
    void SetAction(const std::string& name, Delegate<void(const Variant&)> callback);

    // Nil when absent.
    Variant Get(const std::string& name) const;
    // None when absent, nil or gone. Anything but a T throws WrongType.
    template <class T>
    T* Get(const std::string& name) const {
        T* value = nullptr;
        TryGet(name, value);
        return value;
    }
    // True for a stored nil, too.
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

    // The same value; of a creature its present life.
    static Variant Lasting(const Variant& value);

    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(TimelineVariables, (Component), (), (), ())

private:
    static bool HoldsObject(const Variant& value);  // or nil; dead ones, too

    std::map<std::string, Variant> variables;
    std::map<std::string, Signal<void(const Variant&)>> variableChangeAction;
};

}  // namespace client
