// Who makes the modules of entities. Each module's folder provides its own; a kind that nobody provides doesn't exist,
// and whoever would use it does without.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class EntityModuleFactory {
public:
    using Maker = std::function<std::unique_ptr<IEntityModule>(Creature& owner)>;

    static void Provide(EntityModuleType kind, Maker maker) { Makers()[size_t(kind)] = std::move(maker); }
    template <class Module>
    static void Provide() {
        Provide(EntityModuleKind<Module>::value, [](Creature& owner) { return std::make_unique<Module>(owner); });
    }
    // None when nobody provides the kind.
    static std::unique_ptr<IEntityModule> Make(EntityModuleType kind, Creature& owner) {
        const Maker& maker = Makers()[size_t(kind)];
        return maker ? maker(owner) : nullptr;
    }

    // For modules that take such numbers; others are left alone, and none is made.
    static void LoadFromEntityModule(const Creature& creature, EntityModuleType moduleID, const std::vector<int>& args);

private:
    static std::array<Maker, size_t(EntityModuleType::Count)>& Makers();
};

}  // namespace client
