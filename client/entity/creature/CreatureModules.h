// A creature's parts and modules by their names. Each is made on first use; none where nobody provides its kind.
//
//     creature.sign().SetTaskIcon(1);                                          // a part does its work itself
//     creature.cullModule()->SetCullingState(true);
//     if (const CullModule* cull = creature.FindModule<CullModule>()) ...      // only if there is one already
//
// Much of what other modules do is asked of the creature itself, by scripts, content and other rooms. Those operations
// stand here, each handed on to the module that knows the rules: culling/ whether it is seen, ai/ its mind, followers/
// who follows it.
#pragma once

#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/creature/MovableSceneObject.h"
#include "engine/core/Variant.h"

namespace client {

class PetAIParams;
struct petaiconfig;

class CreatureModules : public MovableSceneObject {
public:
    // ---- its parts
    HUDModule& sign() { return *Module<HUDModule>(); }              // over its head: name, bars, bubbles
    CreatureSkills& skills() { return *Module<CreatureSkills>(); }  // which it has, choosing and casting them
    CreatureBuffs& buffs() { return *Module<CreatureBuffs>(); }     // on and off, and what they forbid
    MountModule& mount() { return *Module<MountModule>(); }         // what it rides, and its seats

    // ---- its modules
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
    virtual LoadModule* loadModule() { return Module<LoadModule>(); }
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

    // ---- whether it is seen (VisiblityModule). Each owner of a reason sets its own bits (HideEntityReasonFlag), so
    // that nobody undoes another; changes show late in the creature's update.
    bool isHiddenByLogic() const;  // hidden by more than the culling
    bool IsModelHiddenBy(int reasons) const;
    void SetModelVisible(bool value, int reasons, bool deselect);
    void SetVisible(bool value, int reasons, bool deselectWhenHide);  // with its shadow and sign
    void SetRendererLayerVisible(bool value, bool deselectWithDisable) override;
    bool IsRendererLayerVisible() const;
    void SetShadowEnable(bool isVisible, int reasons);
    bool GetShadowEnable() const;
    void SetHUDEnable(bool value, int reasons);
    bool GetHUDEnable() const;
    void UpdateVisibleState();  // applies it all anew
    void OnAfterBecomeVisible();
    void OnBeforeBecomeInvisible(bool deselect);

    // ---- how far away it is drawn, and how well (CullModule)
    void SetCullGroupState(bool isVisible);
    void SetDistanceLOD(EntityLODSettingData* level);
    void UpdateCullingState();  // shows at once what was decided
    bool enableDistanceEntityCountCull() const;
    void SetDontCullFlag(DontCullFlag reason, bool value) override;
    // Takes it out of the culling; `visibleYes` false gives it back.
    void SetAlwaysVisible(bool visibleYes, bool groupState, bool hudCull, bool bestLODYes);
    void OnFirstTimeBecomeVisible();

    // ---- its mind (AIStateManagerGroup). Kinds that have one set it up with their properties; others have none.
    PetAIParams* GetAIConfig() const;  // how it fights; none without a mind
    void SetupAIConfig(const petaiconfig* row);
    virtual void InitAIState();
    int HasAIModuleRunning() const;      // the number of the machine that runs; -1: none
    std::string CurrentAIState() const;  // empty: none
    // An empty name is "idle"; a machine below 0 the current one.
    virtual bool StartAI(const std::string& name, int index) { return StartAI_WithParam(name, index, {}); }
    bool StartAI_WithParam(const std::string& name, int index, const std::vector<Variant>& args);
    bool StartAIWithTargetEntity(const std::string& name, int index, int64_t hande, const std::vector<Variant>& args);
    void StopAI();
    void LuaStopAI(int reason, int machineindex);  // its scripts hear of it
    void PauseAI();
    void ResumeAI();
    void SetAIOption(int index, int key, int value);
    void SetAIStateEventCallback(int index, const std::string& stateName, std::function<void()> onEnter,
                                 std::function<void()> onLeave, std::function<bool()> onPreUpdate);
    void SetPreferedTargetID(const std::vector<int64_t>& idIntArray);
    void SetPreferedTargetType(int value);
    void SetTargetSortOrderFunc(int index, int version, std::function<int(Creature&)> func);

    // ---- who follows it (ClientFollowerManager)
    void CreateFollower(int index, int modelID, float speed, float radiu, bool follow);
    void SetFollowerSpeed(int key, float speed);
    void EnableFollower(int key, bool follow);
    void DestroyFollower(int key);
    void EnableAllFollower(bool follow);
    void FollowerMount(int key, int mountID);
    void FollowerUnMount(int key) { FollowerMount(key, 0); }

    BOOST_DESCRIBE_CLASS(CreatureModules, (MovableSceneObject), (SetPreferedTargetID, SetPreferedTargetType), (), ())
};

}  // namespace client
