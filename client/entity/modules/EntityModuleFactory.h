// Who makes the modules of entities. Each module's folder provides its own; a kind that nobody provides doesn't exist,
// and whoever would use it does without.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class EntityModuleFactory {
public:
    // Throws when another class has its number.
    template <class Module>
    static void Provide() {
        Provide(EntityModuleKind<Module>::value,
                {&typeid(Module), [](Creature& owner) { return std::make_unique<Module>(owner); }});
    }
    // None when nobody provides the kind.
    static std::unique_ptr<IEntityModule> Make(EntityModuleType kind, Creature& owner) {
        const Provided& known = All().at(size_t(kind));
        return known.make ? known.make(owner) : nullptr;
    }

    // For modules that take such numbers; others are left alone, and none is made.
    static void LoadFromEntityModule(const Creature& creature, EntityModuleType moduleID, const std::vector<int>& args);

private:
    struct Provided {
        const std::type_info* module = nullptr;
        std::function<std::unique_ptr<IEntityModule>(Creature& owner)> make;
    };
    static void Provide(EntityModuleType kind, Provided module);
    static std::array<Provided, entityModulePlaces>& All();
};

}  // namespace client
