// Lower modules don't know higher ones. Where a lower module needs something from above, it declares a hook with a
// harmless default. This file assigns the hooks that are set for the whole program, grouped by the module that declares
// them. All of them are set before the first scene.
//
// Other hooks are assigned elsewhere, since they come and go with an object (the UI's toasts with `CSGUIManager`, the
// console's with `BriskDebugTCP`) or with a table (`BufferModel`), or because a library assigns its own (`AssetTypes`
// for files). Three hooks aren't used by the game: `RawDataConfig::onRawDataLoaded`,
// `CheckScreenOrientation::updateScreenOrientation` and `LuaManager::loadEntryScript` are for tools and other programs.
#include "client/app/Connections.h"

#include "client/action/ActionGroupPool.h"
#include "client/action/ActionRunner.h"
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/model/PoseHeightOffset.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/app/MainEntry.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/PreloadAssetLoader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/cutscene/TimelineManager.h"
#include "client/cutscene/stage/MovieStageScene.h"
#include "client/debug/console/BriskDebugTCP.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/looks/ShadowModule.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/entity/world/EntityManager.h"
#include "client/files/BriskJsonConfig.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/frame/contracts/VoiceService.h"
#include "client/gui/style/UIGraphicStyleState.h"
#include "client/gui/windows/UIManager.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/render/quality/CustomQuality.h"
#include "client/render/quality/EntityQuality.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/render/shadow/ShadowNodeManager.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "client/scene/live/AreaTriggerManager.h"
#include "client/scene/loading/MapResInfo.h"
#include "client/script_api/ApplicationInterface.h"
#include "client/script_api/game/GameNotices.h"
#include "client/steps/Steps.h"
#include "client/tables/ModelTables.h"
#include "client/tables/TableHost.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/text/UILocale.h"

namespace client {
namespace {

// ---- settings that each module takes from the game's configuration asset

void TakeTextSettings(const GameConfigAsset& config) {
    if (auto* settings = dynamic_cast<TextMeshSettings*>(config.m_TMP_Settings.get()))
        TextMeshSettings::installed = settings;
}
void TakeStyleGroups(const GameConfigAsset& config) {
    UIGraphicStyleStateGroup::defaults.clear();
    for (const Strong<Asset>& each : config.m_DefaultStyleStateGroups)
        if (auto* group = dynamic_cast<UIGraphicStyleStateGroup*>(each.get()))
            UIGraphicStyleStateGroup::defaults.emplace_back(group);
}
void TakePoseOffsets(const GameConfigAsset& config) {
    std::vector<PoseHeightOffset> named;
    for (const Strong<Asset>& each : config.m_PredefinePoseHeightOffsetScriptableObjects)
        named.emplace_back(dynamic_cast<PoseHeightOffsetScriptableObject*>(each.get()));
    PoseHeightOffsetScriptableObject::SetNamed(std::move(named));
}
void TakeCommandPriorities(const GameConfigAsset& config) {
    const auto* asset = dynamic_cast<const CommandPriorityAsset*>(config.m_CommandPriority.get());
    CommandDefines::commandPrioritySetting = asset ? asset->priorities : CommandPrioritySetting();
}

// ---- longer hook functions

bool WhereTheHeroIs(Vec3& center) {
    Transform* hero = LocalPlayer::transform();
    if (hero) center = hero->position();
    return hero != nullptr;
}
EntityCombineBodyConfig* CombinedBodies() {
    EntityConfig* config = EntityDefines::entityConfig();
    return config ? &config->GetEntityCombineBodyConfig() : nullptr;
}
ActionRunner* RunnerOf(Ref<Creature> creature, int layer) {
    return layer == 0 ? creature->mainActionRunner() : creature->GetRuntimeActionRunner(layer - 1);
}

}  // namespace

void ConnectModules() {
    // ---- hooks declared in client/frame
    PlayerNotices::SendPlayerNotify = GameNotices::SendPlayerNotify;
    PlayerNotices::SendPlayerWarning = GameNotices::SendPlayerWarning;
    VoiceService::Init = GVoiceCompoment::Init;
    VoiceService::IsReady = GVoiceCompoment::GetApplyState;

    // ---- hooks declared in client/files and client/tables
    BriskJsonConfig::createQualitySettingsDefault = QualitySettingsDefault::CreateFromText;
    BriskJsonConfig::setGlobalConfig = [](const Strong<Asset>& config) {
        GameConfigAsset::SetGlobalConfig(dynamic_cast<GameConfigAsset*>(config.get()));
    };
    shaderconfig::GetLocalTexture = ShaderHelper::GetLocalTexture;
    TableHost::GetSkillAction = SkillModel::GetSkillAction;

    // ---- hooks declared in client/assets
    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
    ActionDataSourceLoader::createActionDataSources = [](const std::vector<TextAsset*>& graphs) {
        ActionGroupPool::Instance().CreateActionDataSources(graphs);
    };
    BodyConfigs::GetBodyConfig = ActorModelConfig::GetBodyConfig;
    BodyConfigs::PreLoad = AttachmentSlot::PreLoad;
    UpdateManager::collectGarbage = [] { MemoryInterface::GC_Collect(); };  // runs the scripts' garbage collector

    // ---- hooks declared in client/render
    GameConfigAsset::textSettingsChanged = TakeTextSettings;
    GameConfigAsset::styleGroupsChanged = TakeStyleGroups;
    GameConfigAsset::poseOffsetsChanged = TakePoseOffsets;
    GameConfigAsset::commandPriorityChanged = TakeCommandPriorities;
    ShadowNodeManager::forEachShadowNode = ShadowModule::ForEachShadowNode;
    R4OCameraEffectZoneManager::detectCenterFunc = WhereTheHeroIs;

    // ---- hooks declared in client/scene and client/gui
    AreaTriggerManager::onAreaEvent = PlayerInput::OnAreaEvent;
    MapResInfo::tellCreatures = [](bool detects) { MovableSceneObject::detectgroundWhenStand = detects; };
    UIManager::preloadSigns = [](int typeIndex, int count) {
        if (HUDCanvas* signs = HUDCanvas::Instance()) signs->PreloadHUD(typeIndex, count);
    };
    UIManager::preloadFlyingTexts = [](int count, int which, int whichParent) {
        if (CSGUIHUDTextCanvas* texts = CSGUIHUDTextCanvas::Instance())
            texts->PreloadSpriteText(count, which, whichParent);
    };

    // ---- hooks declared in client/actor, client/action, client/steps and client/entity
    Actor::IsPlayStory = [] { return StorySystem::Instance().IsPlayStory(); };
    ActorAnimControl::combinedBodies = CombinedBodies;
    CreatureBehind::creatureOn = [](const SceneObject& object) { return object.GetComponent<Creature>(); };
    CreatureBehind::runnerOf = RunnerOf;
    ActionCallbacks::invokeLuaMethod = TimelineManager::InvokeLuaMethod;
    StorySystem::endStagedScenes = MovieStageScene::KillAll;
    EntityEffectQualityData::countHitEffects = [] {
        return EffectSystemLocator::effectManager->CountEffectByGroupID(GameEffectMgr::HIT_GROUPID);
    };

    // ---- hooks declared in client/debug
    BriskDebugTCP::refreshBRInfoLabel = MainEntryState::RefreshBRInfoLabel;
}

}  // namespace client
