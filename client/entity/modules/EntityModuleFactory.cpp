#include "client/entity/modules/EntityModuleFactory.h"

#include "client/entity/creature/Creature.h"

namespace client {

std::array<EntityModuleFactory::Maker, size_t(EntityModuleType::Count)>& EntityModuleFactory::Makers() {
    static auto& makers = *new std::array<Maker, size_t(EntityModuleType::Count)>;
    return makers;
}

void EntityModuleFactory::LoadFromEntityModule(const Creature& creature, EntityModuleType moduleID,
                                               const std::vector<int>& args) {
    auto* loader = dynamic_cast<IEntityModuleObjectArrayLoader*>(creature.GetEntityModule(moduleID));
    if (loader) loader->Load(args);
}

}  // namespace client
