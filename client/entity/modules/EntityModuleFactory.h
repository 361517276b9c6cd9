// Creates the modules of entities. Each folder registers the modules it contains. If a kind of module isn't registered,
// entities don't have it.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class EntityModuleFactory {
public:
    // Registers a class of modules. Throws if its number belongs to another class.
    template <class Module>
    static void Provide() {
        Provide(EntityModuleKind<Module>::value,
                {&typeid(Module), [](Creature& owner) { return std::make_unique<Module>(owner); }});
    }
    // Creates a module. Returns null if its kind isn't registered.
    static std::unique_ptr<IEntityModule> Make(EntityModuleType kind, Creature& owner) {
        const Provided& known = All().at(size_t(kind));
        return known.make ? known.make(owner) : nullptr;
    }

    // Passes the numbers to the module if it exists and accepts them (IEntityModuleObjectArrayLoader). Doesn't create
    // the module.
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
