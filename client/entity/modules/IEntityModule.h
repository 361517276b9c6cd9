// One ability of an entity, such as commands, buffs or a shadow. Entities create their modules on first use and keep
// them, even while they are in the pool.
//
//     class FootStepModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
//     public:
//         explicit FootStepModule(Creature& owner) : m_Creature(owner) {}
//         EntityModuleType typeID() const override { return EntityModuleType::FootStepModule; }
//         int executionOrder() const override { return UpdateEventExecutionOrder::footStepModule; }
//         void OnUpdate() override { Step(m_Creature.localDeltaTime()); }
//         ...
//     };
//     EntityModuleFactory::Provide<FootStepModule>();      // where the folder registers its types
//
// A new module doesn't need an entry in this file. Its class takes the next free number:
//     static constexpr auto kind = EntityModuleType(31);
// typeID() returns that number, and creature.Module<ThatClass>() creates the module. The factory refuses a number that
// is already used.
//
// Further base classes subscribe a module to events, such as updates or the destruction of its entity.
#pragma once

#include "client/Common.h"
#include "client/frame/contracts/UpdateEvents.h"

namespace client {

class Creature;

// The modules with an enumerator in EntityModuleType: enumerator, class, number.
#define ENTITY_MODULES(X)                                       \
    X(RuneModule, RuneModule, 0)                                \
    X(AttachNodeModule, AttachNodeModule, 1)                    \
    X(ColliderModule, ColliderModule, 2)                        \
    X(CullModule, CullModule, 3)                                \
    X(HaloModule, HaloModule, 4)                                \
    X(MountModule, MountModule, 5)                              \
    X(StateModule, StateModule, 6)                              \
    X(NavModule, NavModule, 7)                                  \
    X(TweenModule, TweenModule, 8)                              \
    X(StateEffectModule, StateEffectManager, 9)                 \
    X(VisiblityModule, VisiblityModule, 10)                     \
    X(LingZhuModule, LingZhuModule, 11)                         \
    X(FlowObjectModule, FlowObjectModule, 12)                   \
    X(ActionModule, ActionModule, 13)                           \
    X(CommandModule, CommandModule, 14)                         \
    X(RegionAttributeModule, RegionAttributeModule, 15)         \
    X(FootStepModule, FootStepModule, 16)                       \
    X(AIStateManagerGroup, AIStateManagerGroup, 17)             \
    X(LoadModule, LoadModule, 18)                               \
    X(CreatureHookModule, CreatureHookModule, 19)               \
    X(HUDModule, HUDModule, 20)                                 \
    X(ShadowModule, ShadowModule, 21)                           \
    X(AssetCacheModule, AssetCacheModule, 22)                   \
    X(ThroneModule, ThroneModule, 23)                           \
    X(RefreshAllBodyPartsModule, RefreshAllBodyPartsModule, 24) \
    X(CurrentSelectTargetModule, CurrentSelectTargetModule, 25) \
    X(SkillAssetCacheModule, SkillAssetCacheModule, 26)         \
    X(AppearModule, AppearModule, 27)                           \
    X(CreatureSkills, CreatureSkills, 29)                       \
    X(CreatureBuffs, CreatureBuffs, 30)

#define ENTITY_MODULE_KIND(kind, type, number) kind = number,
enum class EntityModuleType { ENTITY_MODULES(ENTITY_MODULE_KIND) };
#undef ENTITY_MODULE_KIND

// The number of module slots in each entity. All module numbers must be lower; some slots are free.
constexpr size_t entityModulePlaces = 36;

#define ENTITY_MODULE_CLASS(kind, type, number) class type;
ENTITY_MODULES(ENTITY_MODULE_CLASS)
#undef ENTITY_MODULE_CLASS

template <class Module>
struct EntityModuleKind {
    static constexpr EntityModuleType value = Module::kind;
};
#define ENTITY_MODULE_KIND_OF(kind, type, number)               \
    template <>                                                 \
    struct EntityModuleKind<type> {                             \
        static constexpr auto value = EntityModuleType(number); \
    };
ENTITY_MODULES(ENTITY_MODULE_KIND_OF)
#undef ENTITY_MODULE_KIND_OF

class IEntityModule {
public:
    virtual ~IEntityModule() = default;
    virtual EntityModuleType typeID() const = 0;
    virtual void BeginLife() {}  // the entity was taken from the pool: reset its state
    virtual void OnRemove() {}   // the entity leaves the world, but may stay visible for a while
    virtual void OnRecycle() {}  // the entity returns to the pool: release everything
    virtual void OnReset() {}
    virtual void OnDrawGizmosSelected() {}
};

// For modules that must know when the entity's object is destroyed, and not just returned to the pool.
class IOnDestroyEvent {
public:
    virtual void OnDestroy() = 0;

protected:
    ~IOnDestroyEvent() = default;
};

class IEntitySelectionModule {
public:
    virtual void OnSelected(bool flag) = 0;

protected:
    ~IEntitySelectionModule() = default;
};

// Implemented by modules that character previews configure with a list of numbers.
class IEntityModuleObjectArrayLoader {
public:
    virtual void Load(const std::vector<int>& args) = 0;

protected:
    ~IEntityModuleObjectArrayLoader() = default;
};

}  // namespace client
