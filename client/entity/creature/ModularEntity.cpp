#include "client/entity/creature/ModularEntity.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/modules/EntityModuleFactory.h"

namespace client::EntitySystem {

Creature& ModularEntity::self() {
    return static_cast<Creature&>(*this);
}
const Creature& ModularEntity::self() const {
    return static_cast<const Creature&>(*this);
}

std::unique_ptr<IEntityModule> ModularEntity::NewModule(EntityModuleType kind) {
    return EntityModuleFactory::Make(kind, self());
}
void* ModularEntity::MakeModule(EntityModuleType kind) {
    if (auto made = NewModule(kind)) AddEntityModule(std::move(made));
    return modulesByKind_[size_t(kind)];
}

IEntityModule& ModularEntity::AddEntityModule(std::unique_ptr<IEntityModule> module) {
    IEntityModule& added = *m_EntityModules.emplace_back(std::move(module));
    if (auto* updated = dynamic_cast<EntityModule::IUpdateEvent*>(&added)) updates_.waiting.push_back(updated);
    if (auto* late = dynamic_cast<EntityModule::ILateUpdateEvent*>(&added)) lateUpdates_.waiting.push_back(late);
    void*& first = modulesByKind_.at(size_t(added.typeID()));
    if (!first) first = dynamic_cast<void*>(&added);
    return added;
}

IEntityModule* ModularEntity::GetEntityModule(EntityModuleType typeID) const {
    for (const auto& module : m_EntityModules)
        if (module->typeID() == typeID) return module.get();
    return nullptr;
}

// Calls the update function `turn` of all modules. Stops and returns false if a module has despawned the entity, which
// is noticed by its changed lookup id.
template <class Event>
bool ModularEntity::Run(Turns<Event>& turns, void (Event::*turn)()) {
    if (!turns.waiting.empty()) {
        turns.sorted.insert(turns.sorted.end(), turns.waiting.begin(), turns.waiting.end());
        turns.waiting.clear();
        std::stable_sort(turns.sorted.begin(), turns.sorted.end(),
                         [](Event* a, Event* b) { return a->executionOrder() < b->executionOrder(); });
    }
    const int life = objectLookupID;
    for (size_t i = 0; i < turns.sorted.size() && objectLookupID == life; ++i) {
        try {
            (turns.sorted[i]->*turn)();
        } catch (const std::exception& e) {
            LogException(e, fmt::format("{} of {}", engine::NameOf(typeid(*turns.sorted[i])), Describe()));
        }
    }
    return objectLookupID == life;
}
template bool ModularEntity::Run(Turns<EntityModule::IUpdateEvent>&, void (EntityModule::IUpdateEvent::*)());
template bool ModularEntity::Run(Turns<EntityModule::ILateUpdateEvent>&, void (EntityModule::ILateUpdateEvent::*)());

// An exception in one module is logged and doesn't keep the others from being called.
void ModularEntity::ForEachModule(const std::function<void(IEntityModule&)>& call) {
    for (size_t i = 0; i < m_EntityModules.size(); ++i) {
        IEntityModule& module = *m_EntityModules[i];
        try {
            call(module);
        } catch (const std::exception& e) {
            LogException(e, fmt::format("{} of {}", engine::NameOf(typeid(module)), Describe()));
        }
    }
}

}  // namespace client::EntitySystem
