/*
 * Carries the game from the loading screen through its first bundles, shaders and tables to the
 * point where the application starts, then destroys its own object. The work runs as one sequence,
 * DoLoading, with InitializeAssetBundle as its first part. Progress has two numbers: progressValue
 * is the percentage reached, and mProgressValue is the one displayed, which FixedUpdate moves
 * towards it while the animation is on. Messages from bundle loading and from the scripts change
 * the same display.
 */
#include "client/app/LoadingScript.h"

#include "client/app/GameModeManager.h"
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/bundles/AssetbundleProperty.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/assets/loaders/PreloadLoader.h"
#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/models/ActorModelModel.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/GameFrame.h"
#include "client/frame/MemoryManagerBriskBehaviour.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/contracts/IGameApplication.h"
#include "client/scene/SceneModel.h"
#include "client/scene/paths/TeleportModel.h"
#include "client/tables/Language.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "engine/math/Numbers.h"
#include "engine/text/Number.h"

namespace client {
using enum BuiltInText;

// The progress of the longest stage, in percent. Only the end of loading comes after it.
static constexpr int lastStage = 95;

// With "develop" set and an upload address configured, loading doesn't start by itself. A missing
// address counts as empty, so loading starts.
void LoadingScript::Start() {
    bool isDebug = AppDataModel::AppConfig_GetBool("develop");
    std::string debugUploadUrl = AppDataModel::AppConfig_GetString("develop_upload_url").value_or("");
    if (!isDebug || debugUploadUrl.empty()) DoStart();
}

void LoadingScript::DoStart() {
    Language::Init();
    // Continues from the progress that the scripts have displayed, unless the bar would then stand still until the end.
    const int reached = m_LoadingProgress ? RoundToInt(m_LoadingProgress->value() * 100) : 0;
    // A bar at 0.4 continues at 40; one at 0.97 starts again at 0, because 97 is past the 95 of
    // the last stage.
    mProgressValue = reached < lastStage ? reached : 0;
    // Registered before the sequence starts, so that no stage reported by the bundle loading is
    // missed.
    MsgDispatcher::AddEventListener(GlobalEventType::ASSETBUNDLE_INIT,
                                    {this, &LoadingScript::OnAssetBundleInitLoadingProgress});
    StartSequence(DoLoading());
    EntityDefines::Init();
    SubscribeEvent();
}

Sequence LoadingScript::DoLoading() {
    // The sequence holds its own reference, so the same application stays alive across the waits
    // and gets both OnBeforePreload and OnAfterPreload.
    std::shared_ptr<IGameApplication> game = GameFrame::gameApplication;
    if (game) game->OnBeforePreload();
    co_await InitializeAssetBundle();

    EffectBallisticsManager::Instance().Init();
    if (SoundManager* sounds = SoundManager::Instance())
        sounds->SetAssetDataSource(std::make_unique<SoundDataModel>());
    else
        LogError("there is no SoundManager among the assets that are loaded first: nothing will be heard");
    co_await PreloadLoader::Load(AssetbundleProperty::Instance().GeneralAssetBundlePreloadList);
    // InitializeAssetBundle started this request. Waiting here guarantees that the shaders are
    // there before OnApplicationLoading runs.
    co_await shadereq;

    GameModeManager::Instance()->OnApplicationLoading();
    if (game) game->OnAfterPreload();
    AssetBundleCacheManager::Instance().Register(
        {&MemoryManagerBriskBehaviour::Instance(), &MemoryManagerBriskBehaviour::ReleaseAssetBundleReference});
    // Asks for the instance again, since it may have changed during the waits above.
    if (SoundManager* sounds = SoundManager::Instance())
        AssetBundleCacheManager::Instance().Register({sounds, &SoundManager::ReleaseAssetBundleReference});
    MsgDispatcher::SendMessageDelay(GlobalEventType::APPLICATION_EVT_CS_INITLOAD_FINISH);
    // With the animation on, the next call would only set the target, and the object is destroyed
    // before FixedUpdate could count up to it. Switched off, 100 is displayed at once.
    isProgressAnimation = false;
    OnLoadingProgress(100, 100, CSTRING::GET_CN(AlmostThere));
    Destroy(sceneObject());
}

Sequence LoadingScript::InitializeAssetBundle() {
    OnLoadingProgress(50, 100, CSTRING::GET_CN(LoadsBundles));
    co_await AssetBundleCacheManager::StartLoading();
    // Needs the names of all bundles, which is why it follows the wait for StartLoading.
    AssetBundleNameLOD::Instance().Initialize(AssetBundleCacheManager::Instance().GetAllAssetBundlesNames());
    // No wait separates the reports from here to the one of lastStage, so their targets replace
    // each other at once. An animated bar still counts through the values while the bundles below
    // load.
    OnLoadingProgress(60, 100, CSTRING::GET_CN(LoadsData));
    OnLoadingProgress(70, 100, CSTRING::GET_CN(AlmostThere));
    // Only started here, so that the shaders load alongside the bundles; DoLoading waits for the
    // result.
    shadereq = ShaderManager::Instance().LoadShader("preload/shaderloader_pak.ab",
                                                    AppDataModel::AppConfig_GetInt("LoadShaderCount", 2));

    OnLoadingProgress(lastStage, 100, CSTRING::GET_CN(LoadsBundles));
    // Comes before the preload lists of the same object are read, below and in DoLoading.
    AssetbundleProperty::Instance().StartupApplication();
    co_await PreloadLoader::Load(AssetbundleProperty::Instance().ImportentAssetBundlePreloadList);
    co_await ActionDataSourceLoader::Load();
    co_await ExternalBehaviorTreeManager::Load();

    OnLoadingProgress(lastStage, 100, CSTRING::GET_CN(LoadsData));
    ReadTables();
    // From now on a late bundle message can't set the progress back, for example from 95 to 75.
    MsgDispatcher::RemoveEventListener(GlobalEventType::ASSETBUNDLE_INIT,
                                       {this, &LoadingScript::OnAssetBundleInitLoadingProgress});
}

// Runs without waits, so the bar stands still until all tables are read.
void LoadingScript::ReadTables() {
    SpriteConfig::Instance().LoadAll();
    SceneModel::InitConfig();
    ActorModelModel::OfferToScripts();
    TeleportModel::Instance().InitData();
}

// ---- progress display

void LoadingScript::OnLoadingProgress(int index, int maxi, const std::string& message) {
    // Without a bar the message isn't displayed either. Otherwise 50 of 100 gives a share of 0.5
    // and a target of 50, which is displayed here only if the animation is off.
    if (!m_LoadingProgress) return;
    if (m_LoadingText) m_LoadingText->SetText(message);
    const float share = float(index) / float(maxi);
    progressValue = ToInt(share * 100);
    if (!isProgressAnimation) ShowBar(share, PlainText(share * 100));
}

void LoadingScript::FixedUpdate() {
    if (!m_LoadingProgress || !isProgressAnimation) return;
    // The display gains at most one percent per step and never falls: from 50 to a target of 95 it
    // takes 45 steps, and a display that continued at 80 waits there until the target exceeds 80.
    if (mProgressValue < progressValue) ++mProgressValue;
    mProgressValue = std::min(mProgressValue, 100);
    ShowBar(float(mProgressValue) / 100, std::to_string(mProgressValue));
}

// Requires the bar; both callers return early without one.
void LoadingScript::ShowBar(float value, const std::string& percent) {
    m_LoadingProgress->SetValue(value);
    if (m_ProgressValueText) m_ProgressValueText->SetText(percent + "%");
}

// Takes a share from 0 to 1 and an optional message. It leaves both progress numbers alone, so a
// running animation overwrites the bar at its next step.
void LoadingScript::OnUILoadingProgress(const Variant::List& args) {
    // The -1 stands for no progress: a negative value leaves the bar as it is, so a message can
    // change the text alone.
    float progress = args.empty() ? -1 : args[0].As<float>();
    std::string message = args.size() > 1 && !args[1].isNil() ? args[1].As<std::string>() : "";
    if (!message.empty() && m_LoadingText) m_LoadingText->SetText(message);
    if (progress >= 0 && m_LoadingProgress) m_LoadingProgress->SetValue(progress);
}

void LoadingScript::OnAssetBundleInitLoadingProgress(const Variant::List& args) {
    static constexpr std::array<std::pair<int, BuiltInText>, 4> stages{
        {{60, LoadsBundles}, {65, LoadsData}, {70, AlmostThere}, {75, LoadsBundles}}};
    int stage = args.empty() ? 0 : args[0].As<int>();
    // Stages count from 1: stage 2 reads entry 1, which is 65 percent with LoadsData. Missing
    // arguments give 0 and are ignored, as are stages above 4.
    if (stage < 1 || stage > int(stages.size())) return;
    auto [percent, text] = stages[size_t(stage - 1)];
    OnLoadingProgress(percent, 100, CSTRING::GET_CN(text));
}

// ---- lifecycle

void LoadingScript::SubscribeEvent() {
    IsRegEvent = true;
    MsgDispatcher::AddEventListener(GlobalEventType::UILOADING_PROGRESS, {this, &LoadingScript::OnUILoadingProgress});
}

void LoadingScript::UnsubscribeEvent() {
    // Clearing the flag while testing it makes a repeated call harmless, and also one without an
    // earlier SubscribeEvent, as when Start didn't begin loading.
    if (!std::exchange(IsRegEvent, false)) return;
    MsgDispatcher::RemoveEventListener(GlobalEventType::UILOADING_PROGRESS,
                                       {this, &LoadingScript::OnUILoadingProgress});
}

void LoadingScript::OnDestroy() {
    UnsubscribeEvent();
    LogInfo("LoadingScript : OnDestroy");
    // seconds for which the loading screen stays, so that the login screen can appear behind it
    constexpr float untilLogin = 0.25f;
    if (m_AssetBundleInitializer) Destroy(*m_AssetBundleInitializer, untilLogin);
}

void LoadingScript::PreloadScene() {
    MsgDispatcher::SendMessageDelay(GlobalEventType::PRELOAD_LEVEL, {"Login"});
}

}  // namespace client
