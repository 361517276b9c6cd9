// A creature's modules by their names. Each is made on first use; none where nobody provides its kind.
//
//     creature.cullModule()->SetCullingState(true);
//     if (const CullModule* cull = creature.FindModule<CullModule>()) ...      // only if there is one already
#pragma once

#include "client/entity/creature/MovableSceneObject.h"

namespace client {

class CreatureModules : public MovableSceneObject {
public:
    ActionModule* actionModule() { return Module<ActionModule>(); }
    AIStateManagerGroup* AIState() const { return FindModule<AIStateManagerGroup>(); }  // set up by its kind
    AppearModule* appearModule() { return Module<AppearModule>(); }
    AssetCacheModule* assetCacheModule() { return Module<AssetCacheModule>(); }
    AttachNodeModule* attachNode() { return Module<AttachNodeModule>(); }
    ColliderModule* colliderModule() { return Module<ColliderModule>(); }
    CommandModule* commandModule() { return Module<CommandModule>(); }
    CreatureHookModule* creatureHookerModule() { return Module<CreatureHookModule>(); }
    CullModule* cullModule() { return Module<CullModule>(); }
    FlowObjectModule* flowObjectModule() { return Module<FlowObjectModule>(); }
    HaloModule* haloModule() { return Module<HaloModule>(); }
    HUDModule* moduleHUD() { return Module<HUDModule>(); }
    virtual LoadModule* loadModule() { return Module<LoadModule>(); }
    MountModule* mountModule() { return Module<MountModule>(); }
    NavModule* navModule() { return Module<NavModule>(); }
    RefreshAllBodyPartsModule* refreshAllBodyPartsModule() { return Module<RefreshAllBodyPartsModule>(); }
    RuneModule* runeModule() { return Module<RuneModule>(); }
    ShadowModule* shadowModule() { return Module<ShadowModule>(); }
    SkillAssetCacheModule* skillAssetCacheModule() { return Module<SkillAssetCacheModule>(); }
    StateEffectManager* stateEffect() { return Module<StateEffectManager>(); }
    StateModule* stateModule() { return Module<StateModule>(); }
    ThroneModule* throneModule() { return Module<ThroneModule>(); }
    TweenModule* tweenModule() { return Module<TweenModule>(); }
    VisiblityModule* visiblityModule() { return Module<VisiblityModule>(); }

    // Three that only some kinds have, and only when told.
    void IntiailzedRegionAttributeModule() { Module<RegionAttributeModule>(); }
    void IntiailzedCurrentSelectTargetModule() { Module<CurrentSelectTargetModule>(); }
    void IntiailzedFootStepModule() { Module<FootStepModule>(); }
    RegionAttributeModule* regionAttributeModule() const { return FindModule<RegionAttributeModule>(); }

    BOOST_DESCRIBE_CLASS(CreatureModules, (MovableSceneObject), (), (), ())
};

}  // namespace client
