#include "client/entity/modules/EntityModuleFactory.h"

#include "client/entity/creature/Creature.h"

namespace client {

std::array<EntityModuleFactory::Provided, entityModulePlaces>& EntityModuleFactory::All() {
    static auto& all = *new std::array<Provided, entityModulePlaces>;
    return all;
}

void EntityModuleFactory::Provide(EntityModuleType kind, Provided module) {
    Provided& known = All().at(size_t(kind));
    if (known.module && *known.module != *module.module)
        throw BadArgument(fmt::format("{} can't be registered as module {}: {} already is",
                                      engine::NameOf(*module.module), int(kind), engine::NameOf(*known.module)));
    known = std::move(module);
}

void EntityModuleFactory::LoadFromEntityModule(const Creature& creature, EntityModuleType moduleID,
                                               const std::vector<int>& args) {
    auto* loader = dynamic_cast<IEntityModuleObjectArrayLoader*>(creature.GetEntityModule(moduleID));
    if (loader) loader->Load(args);
}

}  // namespace client
