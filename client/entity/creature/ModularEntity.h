// The lowest layer of every entity: its modules and their turns in its updates.
//
//     if (CommandModule* commands = entity.Module<CommandModule>()) ...       // made now, unless it is there
//     if (CommandModule* commands = entity.FindModule<CommandModule>()) ...   // only if it was ever used
//     if (entity.AskModule(&HUDModule::IsChatDialogue)) ...                   // a question, which makes none
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/entity/modules/IEntityModule.h"
#include "client/entity/world/EntityPool.h"

namespace client::EntitySystem {

class ModularEntity : public Component, public IPooledEntity, public ICreature {
public:
    // None for kinds that nobody provides.
    template <class M>
    M* Module() {
        constexpr EntityModuleType kind = EntityModuleKind<M>::value;
        static_assert(size_t(kind) < entityModulePlaces, "more places are needed");
        void* known = modulesByKind_[size_t(kind)];
        return static_cast<M*>(known ? known : MakeModule(kind));
    }
    template <class M>
    M* FindModule() const {
        return static_cast<M*>(modulesByKind_[size_t(EntityModuleKind<M>::value)]);
    }
    // Where there is no such module yet, a new one answers, and is forgotten.
    template <class M, class R, class... A>
    R AskModule(R (M::*question)(A...) const, std::type_identity_t<A>... values) {
        static_assert(!std::is_reference_v<R>, "who answered may be gone");
        if (const M* own = FindModule<M>()) return (own->*question)(std::forward<A>(values)...);
        const auto fresh = NewModule(EntityModuleKind<M>::value);
        return (dynamic_cast<const M&>(*fresh).*question)(std::forward<A>(values)...);
    }

    // Its turns begin with the next update. It stays for all lives of the entity.
    IEntityModule& AddEntityModule(std::unique_ptr<IEntityModule> module);
    // The first of its kind.
    IEntityModule* GetEntityModule(EntityModuleType typeID) const;
    // The same for who isn't a module, such as the visible model.
    void AddLateUpdateEvent(EntityModule::ILateUpdateEvent& event) { lateUpdates_.waiting.push_back(&event); }

    BOOST_DESCRIBE_CLASS(ModularEntity, (Component), (), (), ())

protected:
    // Kinds with rules of their own for one make their own class of it.
    virtual std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind);

    // The whole creature, for the layers below it.
    Creature& self();
    const Creature& self() const;

    // False when one of them ended the entity's life.
    bool RunUpdateEvents() { return Run(updates_, &EntityModule::IUpdateEvent::OnUpdate); }
    bool RunLateUpdateEvents() { return Run(lateUpdates_, &EntityModule::ILateUpdateEvent::OnLateUpdate); }
    // In the order of their making. A call may make further ones, which are called too.
    void ForEachModule(const std::function<void(IEntityModule&)>& call);
    template <class Contract>
    void ForEachModuleThatIs(const std::function<void(Contract&)>& call) {
        ForEachModule([&](IEntityModule& module) {
            if (auto* asked = dynamic_cast<Contract*>(&module)) call(*asked);
        });
    }

private:
    template <class Event>
    struct Turns {
        std::vector<Event*> sorted, waiting;
    };
    template <class Event>
    bool Run(Turns<Event>& turns, void (Event::*turn)());
    void* MakeModule(EntityModuleType kind);

    std::vector<std::unique_ptr<IEntityModule>> m_EntityModules;
    std::array<void*, entityModulePlaces> modulesByKind_{};  // each as its own class
    Turns<EntityModule::IUpdateEvent> updates_;
    Turns<EntityModule::ILateUpdateEvent> lateUpdates_;
};

}  // namespace client::EntitySystem
