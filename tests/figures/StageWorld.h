// The scene for character previews, with models, effects that play, and scripts:
//
//     StageWorld world;
//     world.Build();                                             // two bodies, two weapons and a stage; then the scene
//     world.scripts.Run("stage.ChangeModel(0, 1, 0, 0, 0)");
//     ASSERT_TRUE(world.RunUntil([&] { return world.player().HasLoadBodyFinish(); }));
#pragma once

#include "client/action/ActionTypes.h"
#include "client/action/BehaviorActionConfig.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/figures/FigureTypes.h"
#include "client/figures/stage/StageTypes.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/gui/GUITypes.h"
#include "client/render/quality/EntityQuality.h"
#include "client/steps/StepTypes.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SkillTables.h"
#include "client/ui/UITypes.h"
#include "engine/lua/ScriptState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/actor/ActorWorld.h"

namespace client {

struct StageWorld : ActorWorld {
    static constexpr const char* set = R"({"components": {
        "ActorSystem.UIActorScene": {"actorRoot": "All/Actors", "otherRoot": "All/Others", "lightRoot": "Light",
            "tableRoot": "All/Tables", "allRoot": "All", "lookAtNode": "Eye", "shadowLightRoot": "Shadow", "actorCamera": "Eye",
            "screenSnap": ".", "actorStage": "Stage", "lineRenderer": "Line", "canvasFader": "Fader",
            "actorPlayerPrefabs": ["Templates/Player"], "childTransformArray": ["Shadow"]},
        "ScreenSnap": {"targetCamera": "Eye", "screenSnapAnchorGroup": ["Anchor"]}},
      "children": [
        {"name": "All", "children": [{"name": "Actors"}, {"name": "Others"}, {"name": "Tables"}]},
        {"name": "Light", "active": false, "children": [{"name": "Lamp", "components": {"Light": {"shadows": "Soft"}}}]},
        {"name": "Shadow"}, {"name": "Anchor", "position": [50, 50, 0]},
        {"name": "Eye", "active": false, "components": {"Camera": {}, "PostProcessLayer": {}, "PostProcessVolume": {}, "GrayscaleEffect": {},
            "ActorSystem.UIActorCamera": {"cam": ".", "postProcessComponent": ".", "postProcessVolume": ".",
                "grayScaleComponent": "."}}},
        {"name": "Stage", "components": {"ActorSystem.UIActorStage": {"stageRoot": "Ground", "stageEffectRoot": "Air", "effectRoot": "Back"}},
            "children": [{"name": "Ground"}, {"name": "Air"}, {"name": "Back"}]},
        {"name": "Line", "components": {"LineRenderer": {}}},
        {"name": "Fader", "components": {"Canvas": {}, "CanvasGroup": {}}},
        {"name": "Templates", "active": false, "children": [{"name": "Player", "components": {
            "ActorSystem.UIActorPlayer": {"m_RendererLayerName": "3DGUI"}, "ActorSystem.FLookSetTarget": {"m_Delay": 0}}}]}]})";

    ScriptState scripts;
    GameEffectMgr* effects = nullptr;
    Ref<UIActorScene> scene;

    StageWorld() {
        Tweens::Install(*this);
        SceneDefault::DeclareNames();
        RegisterInterfaceTypes();
        RegisterEntitySettingsTypes();
        RegisterEntityTypes();
        RegisterEffectTypes();
        RegisterActionTypes();
        RegisterStepTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterFigureTypes();
        EntityQualityConfigAsset::bestLOD = nullptr;  // An earlier world may have left its configuration.
        TableOf<entityscriptoptions>().CreateData(0);
        TableOf<buffconfig>().CreateData(0);
        TableOf<skillconfig>().CreateData(0);
        BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
        OfferStage();
        scripts.Run("stage = ActorSystem.UIActorScene");
    }
    ~StageWorld() {
        EffectSystemLocator::world = before_;
        BehaviorActionConfig::Release();
        TableOf<buffconfig>().CreateData(0);
    }

    void Build() {
        Body(1, "wolf.ab", "HP_RH HP_LH HP_MOUNT HP_WING");
        Body(2, "bear.ab", "HP_RH HP_LH HP_MOUNT Saddle");
        Part("HP_LH", 5, "bow.ab").HPName = "HP_RH";  // The bow is a left-hand part, but is attached to the right hand.
        Part("HP_RH", 5, "drawn_bow.ab");
        Part("HP_WING", 3, "wing.ab");
        Add("table.ab", {{"Table", "template", "{}"}});
        Add("pond.ab",
            {{"Pond", "template", R"({"components": {"UIActorStageSettings": {"enableUIActorSceneLight": false}}})"}});
        Add("cave.ab", {{"Cave", "template", "{}"}});
        Add("mist.ab", {{"Mist", "template", "{}"}});
        Add("stage/posteffectprofiles_pak.ab",
            {{"night", "data", R"({"engine.PostProcessProfile": {"vignette": {}}})", "engine.PostProcessProfile"}});
        Start();
        StartEffects();
        scene = Instantiate(*Template::FromJson(set)).GetComponent<UIActorScene>();
    }
    UIActorPlayer& player(int index = 0) { return *scene->FindPlayer(index); }
    template <class T>
    T Eval(const std::string& expression) {
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }

private:
    struct World : IEffectWorld {
        TransformPool* GetEffectObjectPool() override { return ContainerObjectPoolManager::GetEffectObjectPool(); }
    };
    std::shared_ptr<IEffectWorld> before_ = std::exchange(EffectSystemLocator::world, std::make_shared<World>());

    // Registers effect 1, a glow.
    void StartEffects() {
        PoolManager::Create(PreDefinedSpawnPools::Effects, nullptr,
                            [](SpawnPool& made) { made.pooledAssetType = PooledAssetType::Effect; });
        SceneObject& containers = SceneObject::Create("containers");
        containers.AddComponent<ContainerObjectPoolManager>([&](ContainerObjectPoolManager& made) {
            made.EffectObjectPool = &containers.AddComponent<TransformPool>();
        });
        effects = &GameEffectMgr::Create();
        effects->EffectInfoDict().CreateData(8);
        effects->StartupApplication();
        SceneObject& glow = SceneObject::Create("glow");
        glow.AddComponent<ParticleSystemLoopController>();
        AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(PreDefinedSpawnPools::Effects), "glow.ab",
                                          glow.transform(), nullptr);
        AssetBundleNameLOD::Instance().Initialize({"glow.ab"});
        EffectInfo info;
        info.id = 1;
        info.assetbundleName = "glow.ab";
        info.playWhenDownloaded = true;
        effects->EffectInfoDict().Add(std::move(info));
    }
};

}  // namespace client
