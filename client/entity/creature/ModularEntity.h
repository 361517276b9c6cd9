// The lowest layer of every entity: owns its modules and runs their updates.
//
//     if (CommandModule* commands = entity.Module<CommandModule>()) ...       // creates it on first use
//     if (CommandModule* commands = entity.FindModule<CommandModule>()) ...   // null if it was never used
//     if (entity.AskModule(&HUDModule::IsChatDialogue)) ...                   // a query that creates no module
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/entity/modules/IEntityModule.h"
#include "client/entity/world/EntityPool.h"

namespace client::EntitySystem {

class ModularEntity : public Component, public IPooledEntity, public ICreature {
public:
    // Returns the module, creating it on first use; null if no factory is registered for its type.
    template <class M>
    M* Module() {
        constexpr EntityModuleType kind = EntityModuleKind<M>::value;
        static_assert(size_t(kind) < entityModulePlaces, "entityModulePlaces is too small");
        void* known = modulesByKind_[size_t(kind)];
        return static_cast<M*>(known ? known : MakeModule(kind));
    }
    template <class M>
    M* FindModule() const {
        return static_cast<M*>(modulesByKind_[size_t(EntityModuleKind<M>::value)]);
    }
    // Calls a query function of the entity's module and returns the result. If the entity has no such module yet, calls
    // the function on a temporary new one.
    template <class M, class R, class... A>
    R AskModule(R (M::*question)(A...) const, std::type_identity_t<A>... values) {
        static_assert(!std::is_reference_v<R>,
                      "a temporary module may have answered, so the result can't be a reference");
        if (const M* own = FindModule<M>()) return (own->*question)(std::forward<A>(values)...);
        const auto fresh = NewModule(EntityModuleKind<M>::value);
        return (dynamic_cast<const M&>(*fresh).*question)(std::forward<A>(values)...);
    }

    // Adds a module for the entity's whole existence, across all uses from the pool. Its updates begin with the next
    // frame.
    IEntityModule& AddEntityModule(std::unique_ptr<IEntityModule> module);
    // Returns the first module of that type.
    IEntityModule* GetEntityModule(EntityModuleType typeID) const;
    // Registers something that isn't a module, such as the visible model, for late updates.
    void AddLateUpdateEvent(EntityModule::ILateUpdateEvent& event) { lateUpdates_.waiting.push_back(&event); }

    BOOST_DESCRIBE_CLASS(ModularEntity, (Component), (), (), ())

protected:
    // Creates a module. Subclasses override this to use a derived module with rules of their own.
    virtual std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind);

    // Returns the complete creature, for use in its lower layers.
    Creature& self();
    const Creature& self() const;

    // These return false if a module has despawned the entity.
    bool RunUpdateEvents() { return Run(updates_, &EntityModule::IUpdateEvent::OnUpdate); }
    bool RunLateUpdateEvents() { return Run(lateUpdates_, &EntityModule::ILateUpdateEvent::OnLateUpdate); }
    // Calls all modules in the order of their creation, including those that are created by a call.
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
    // Modules by kind. Each pointer has the type of the module's own class, not of its base IEntityModule.
    std::array<void*, entityModulePlaces> modulesByKind_{};
    Turns<EntityModule::IUpdateEvent> updates_;
    Turns<EntityModule::ILateUpdateEvent> lateUpdates_;
};

}  // namespace client::EntitySystem
