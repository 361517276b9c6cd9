#include "client/entity/kinds/KindTypes.h"

#include "client/entity/drops/DropObjectCollector.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/kinds/ActorMoveAsHuman.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/Dummies.h"
#include "client/entity/kinds/MapObject.h"
#include "client/entity/kinds/MonsterKinds.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Robots.h"
#include "client/entity/kinds/SceneTrap.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/lua/ScriptProperties.h"

namespace client {

using Entity = EntitySystem::SceneObject;

// Properties that scripts can read of every entity, whatever its class.
static void RegisterIdentity() {
    Register<Entity>("EntitySystem.SceneObject")
        .Property<&Entity::handle>("handle")
        .Property<&Entity::networkHandle>("networkHandle")
        .Property<&Entity::stringHandle>("stringHandle")
        .Property<&Entity::entityID32>("entityID32")
        .Property<&Entity::entityName, &Entity::SetEntityName>("entityName")
        .Property<&Entity::entityVisibleQualityType>("entityVisibleQualityType")
        .Property<&Entity::isSelected>("isSelected")
        .Ignored("AttachedEffects", "IsHighlightable");
    OfferToScripts([] {
        BindClass<Entity>({}, [](script::ClassBinding& entity) {
            script::AddMember<Entity>(entity, "InitializeRenderLayer", &Entity::InitializeRenderLayer);
            script::AddMember<Entity>(entity, "modelAssetCacheTime",
                                      static_cast<float Entity::*>(&Entity::modelAssetCacheTime));
            script::AddProperty<+[](const Entity& object) -> Transform* {
                auto* creature = dynamic_cast<const Creature*>(&object);
                return creature ? &creature->bodyTransform() : nullptr;
            }>(entity, "bodyTransform");
            // Constants, kept for older scripts.
            script::AddProperty<+[](const Entity&) { return std::string(); }>(entity, "CampInfo");
            script::AddProperty<+[](const Entity&) { return 0; }>(entity, "materialKeywordHash");
        });
    });
}

template <class Kind>
static Registration<Kind> RegisterKind(const char* name) {
    OfferToScripts<Kind>();
    return Register<Kind>(name);
}

void RegisterKindTypes() {
    RegisterIdentity();
    Register<MovableSceneObject>("MovableSceneObject");
    Register<LivingCreature>("LivingCreature").Property<&LivingCreature::IsDead>("IsDead");
    Register<NPCBase>("NPCBase");
    Register<Avatar>("Avatar").Property<&Avatar::weaponID>("weaponID").Property<&Avatar::BeAttackeder>("BeAttackeder");
    Register<PlayerPetBase>("PlayerPetBase").Property<&PlayerPetBase::AttackSpeed>("AttackSpeed");
    OfferToScripts([] {
        BindClass<MovableSceneObject>({}, [](script::ClassBinding& entity) {
            script::AddMember<MovableSceneObject>(entity, "detectgroundWhenStand",
                                                  &MovableSceneObject::detectgroundWhenStand);
        });
        BindClass<PlayerAvatar>({}, [](script::ClassBinding& player) {
            script::AddMember<PlayerAvatar>(player, "AILockMode", &PlayerAvatar::mAILockMode);
        });
    });
    RegisterKind<ActAvatar>("ActAvatar");
    Register<ActorMoveAsHuman>("ActorMoveAsHuman");
    RegisterKind<ClientDropObject>("ClientDropObject");
    RegisterKind<CollectableCreature>("CollectableCreature")
        .Property<&CollectableCreature::showShadow, &CollectableCreature::SetShowShadow>("showShadow");
    RegisterKind<DropObject>("DropObject");
    Register<DropObjectCollector>("DropObjectCollector");
    Register<Dummy>("Dummy");
    Register<DummyCreature>("DummyCreature");
    RegisterKind<HumanMonster>("HumanMonster");
    RegisterKind<MapObject>("MapObject").Property<&MapObject::FloatingTextPosition>("FloatingTextPosition");
    RegisterKind<Monster>("Monster");
    RegisterKind<MonsterHitTestCreature>("MonsterHitTestCreature");
    RegisterKind<MonsterRobot>("MonsterRobot");
    RegisterKind<NPC>("NPC");
    RegisterKind<NPCRobot>("NPCRobot");
    RegisterKind<OtherPet>("OtherPet");
    RegisterKind<OtherPlayer>("OtherPlayer");
    RegisterKind<PlayerAvatar>("PlayerAvatar");
    RegisterKind<PlayerAvatarRobot>("PlayerAvatarRobot");
    RegisterKind<PlayerPet>("PlayerPet");
    RegisterKind<PlayerPetRobot>("PlayerPetRobot");
    RegisterKind<SceneTrap>("SceneTrap");
    RegisterKind<Summon>("Summon");
    Register<DropObjectInterface>("Lua.DropObjectInterface");
    OfferToScripts<DropObjectInterface>();
}

}  // namespace client
