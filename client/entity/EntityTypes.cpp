/*
 * Makes the entity types known to the rest of the program in one call, which fills several
 * separate tables. Types are first registered under text names, with further groups delegated to
 * helpers. Then a few classes are bound for scripts and one movement option is published. Last,
 * the module types are handed to the entity module factory. A type is added to each table on its
 * own, so an entry in one doesn't create an entry in another.
 */
#include "client/entity/EntityTypes.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/casts/CastTypes.h"
#include "client/entity/clips/ClipTypes.h"
#include "client/entity/commands/CommandModule.h"
#include "client/entity/commands/CommandPrioritySetting.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/creature/AnimatorStateEvents.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/CreatureHook.h"
#include "client/entity/culling/CullModule.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/followers/ClientCreature.h"
#include "client/entity/groundevents/FootMarks.h"
#include "client/entity/groundevents/GroundEvents.h"
#include "client/entity/groundevents/GroundFog.h"
#include "client/entity/groundevents/MapEventInterface.h"
#include "client/entity/groundevents/SoundPlayer.h"
#include "client/entity/hits/ActorFormation.h"
#include "client/entity/hudrules/HUDRuleTypes.h"
#include "client/entity/kinds/KindTypes.h"
#include "client/entity/looks/AppearModule.h"
#include "client/entity/looks/AssetCacheModule.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/looks/EntityStaticPrefabs.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/looks/FootStepModule.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/looks/HaloModule.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/looks/RefreshAllBodyPartsModule.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/looks/ShadowNode.h"
#include "client/entity/looks/TweenModule.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/modules/CreatureHookModule.h"
#include "client/entity/modules/CurrentSelectTargetModule.h"
#include "client/entity/modules/EntityModuleFactory.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/modules/RegionAttributeModule.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/skills/SkillAssetCacheModule.h"
#include "client/entity/stateeffects/CreatureAnimationAndPoseOverride.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/trains/TrainStation.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityLookup.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityPool.h"
#include "client/entity/world/SceneHistory.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// A new entry needs the header that declares its type among the includes above. The calls take
// their types as template arguments, so a type that is renamed or removed fails to compile here,
// while the names in quotes have to be kept in step by hand.
void RegisterEntityTypes() {
    // The text is the name the type is registered under, and it is independent of the C++ name.
    // Some names carry a prefix, such as "ActorSystem." here, and others have none. When a class
    // is renamed or moved, keep the text unless everything that refers to it changes too.
    Register<ActorFormation>("ActorSystem.ActorFormation");
    Register<AnimatorStateEvents>("AnimatorStateEvents");
    Register<AttachNodeModuleBehavior>("AttachNodeModuleBehavior");
    Register<ClientCreature>("ClientCreature");
    Register<CommandPriorityAsset>("CommandPriorityAsset");
    Register<Creature>("Creature");
    // Names passed to Ignored are plain text, which the compiler can't compare with the members of
    // the class. They apply to this registration alone: the entry for
    // CreatureAnimationAndPoseOverride below has no such list.
    Register<CreatureAnimationAndPoseOverrideData>("CreatureAnimationAndPoseOverrideData").Ignored("inputHeightOffset");
    Register<CreatureAnimationAndPoseOverride>("CreatureAnimationAndPoseOverride");
    Register<CreatureHook>("CreatureHook");
    Register<EntityCullManager>("EntityCullManager");
    Register<EntityDefines>("EntityDefines");
    Register<EntityLookup>("EntityLookup");
    Register<EntityManager>("EntityManager");
    // The registered name differs from the C++ name here: the class is EntityBuffManagerInScene,
    // but a lookup by text has to use "EntityBuffManager".
    Register<EntityBuffManagerInScene>("EntityBuffManager");
    Register<EntitySelector>("EntitySelector");
    Register<EntityStaticPrefabs>("EntityStaticPrefabs").Ignored("ClientDropObject");
    Register<EntityGameObjectTemplate>("PoolSystem.EntityGameObjectTemplate").Ignored("enableTemplateGameObject");
    Register<EntityPool>("PoolSystem.EntityPool");
    // Ignored takes several names in one call, so a further one is added to this list.
    Register<EntityPoolProp>("PoolSystem.EntityPoolProp").Ignored("cullAbove", "cullMaxPerPass");
    Register<PlayerInput>("Framework.PlayerInput");
    Register<SceneHistory>("SceneHistory");
    Register<SceneObjectSettings>("SceneObjectSettings");
    Register<ShadowNode>("ShadowNode").Ignored("withRotation");
    // The names in this group repeat the spelling of their classes exactly, including
    // "Controller", "Controler" and "Control". Making them uniform in the text alone would change
    // the registered names.
    Register<MapEventFootMarkEffectController>("SceneSystem.MapEventFootMarkEffectController");
    Register<MapEventInterface>("SceneSystem.MapEventInterface");
    Register<MapEventOtherFootMarkEffectController>("SceneSystem.MapEventOtherFootMarkEffectController");
    Register<MapEventTrigger>("SceneSystem.MapEventTrigger");
    Register<MapEvent_Ground_CameraEffectControler>("SceneSystem.MapEvent_Ground_CameraEffectControler");
    Register<MapEvent_Ground_EnvirSoundControler>("SceneSystem.MapEvent_Ground_EnvirSoundControler");
    Register<MapEvent_Ground_FogEffectControler>("SceneSystem.MapEvent_Ground_FogEffectControler");
    Register<MapEvent_Ground_RunEffectControl>("SceneSystem.MapEvent_Ground_RunEffectControl");
    Register<SoundPlayer>("SoundPlayer");
    Register<Train>("Train");
    Register<TrainEventReceiver>("TrainEventReceiver");
    Register<TrainStation>("TrainStation");
    // This adds a fact about TrainStation apart from its registration, tying the word "teleport"
    // to the name "TrainStationID". Both are text, so renaming a member in C++ doesn't update
    // them.
    Leads<TrainStation>("teleport", {"TrainStationID"});
    Register<TrainsServerCenter>("TrainsServerCenter");
    // These four helpers register types that are kept out of the list above. Look in them before
    // adding a kind, HUD rule, cast or clip type here, so that it isn't registered twice.
    RegisterKindTypes();
    RegisterHUDRuleTypes();
    RegisterCastTypes();
    RegisterClipTypes();
    // EntityDefines is offered by type alone, whereas the two calls below pass a function that
    // lists each member to bind.
    OfferToScripts<EntityDefines>();
    // The function captures nothing, so it doesn't depend on local state of RegisterEntityTypes
    // and stays valid after that returns.
    OfferToScripts([] {
        BindClass<PlayerInput>({}, [](script::ClassBinding& input) {
            script::AddProperty<&PlayerInput::isMobileOperate>(input, "isMobileOperate");
            script::AddProperty<&PlayerInput::isCanOperate>(input, "isCanOperate");
            // Scripts see the names in quotes, which differ from the C++ ones: "_Subscribe" is
            // PlayerInput::Subscribe and "_Unsubscribe" is PlayerInput::UnSubcribe. Renaming a
            // method in C++ means changing the pointer here, while the script name can stay.
            script::AddMember<PlayerInput>(input, "_Subscribe", &PlayerInput::Subscribe);
            script::AddMember<PlayerInput>(input, "_Unsubscribe", &PlayerInput::UnSubcribe);
        });
    });
    OfferToScripts([] {
        BindClass<MapEventInterface>({}, [](script::ClassBinding& events) {
            // Instance is the one member bound here; a further member that scripts need has to be
            // added beside it.
            script::AddProperty<&MapEventInterface::Instance>(events, "Instance");
        });
    });
    // The option refers to a member of the class MoveControl, not of one object, so it isn't a
    // setting of a single creature.
    AppDataModel_Option::Offer("option.moveControl.dontSendMove", MoveControl::dontSendMove);
    // Modules are provided by type, without a text name. Not all of them end in "Module": this
    // group, CreatureBuffs, CreatureSkills and StateEffectManager are modules as well.
    EntityModuleFactory::Provide<AIStateManagerGroup>();
    EntityModuleFactory::Provide<ActionModule>();
    EntityModuleFactory::Provide<ColliderModule>();
    EntityModuleFactory::Provide<CommandModule>();
    // This is a different type from CreatureHook, which is registered by name above; the two
    // entries don't replace each other.
    EntityModuleFactory::Provide<CreatureHookModule>();
    EntityModuleFactory::Provide<CreatureBuffs>();
    EntityModuleFactory::Provide<CreatureSkills>();
    EntityModuleFactory::Provide<CullModule>();
    EntityModuleFactory::Provide<NavModule>();
    EntityModuleFactory::Provide<AppearModule>();
    EntityModuleFactory::Provide<AssetCacheModule>();
    EntityModuleFactory::Provide<CurrentSelectTargetModule>();
    EntityModuleFactory::Provide<FlowObjectModule>();
    EntityModuleFactory::Provide<AttachNodeModule>();
    EntityModuleFactory::Provide<FootStepModule>();
    EntityModuleFactory::Provide<HUDModule>();
    EntityModuleFactory::Provide<HaloModule>();
    EntityModuleFactory::Provide<LoadModule>();
    EntityModuleFactory::Provide<MountModule>();
    EntityModuleFactory::Provide<RefreshAllBodyPartsModule>();
    EntityModuleFactory::Provide<RegionAttributeModule>();
    EntityModuleFactory::Provide<RuneModule>();
    EntityModuleFactory::Provide<SkillAssetCacheModule>();
    EntityModuleFactory::Provide<ShadowModule>();
    EntityModuleFactory::Provide<ThroneModule>();
    EntityModuleFactory::Provide<TweenModule>();
    EntityModuleFactory::Provide<StateEffectManager>();
    EntityModuleFactory::Provide<StateModule>();
    EntityModuleFactory::Provide<VisiblityModule>();
}

}  // namespace client
