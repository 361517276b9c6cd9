#include "client/app/GameModeManager.h"

#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/script/LuaManager.h"
#include "client/script_api/SceneInterface.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/Application.h"

namespace client {

void GameModeManager::Awake() {
    instance_ = this;
    Provide(this);
    for (GameMode* mode : Modes()) mode->SetEnabled(false);
    SetEnabled(false);
    sceneObject().KeepAcrossScenes();
    m_GameModeTree = GetComponent<BehaviorTreeProxy>();
    ApplicationStateController::m_Events.push_back(static_cast<IAppliactionStateEvent*>(this));
}

std::vector<GameMode*> GameModeManager::Modes() const {
    return sceneObject().GetComponents<GameMode>();
}

// ---- listeners

void GameModeManager::OnApplicationLoading() {
    OptionInterface::Initialize();
    RegisterFixedListeners();
    GameStateListeners.ForEach([](IGameStateListener& each) { each.StartupApplication(); });
    m_OnApplicationLoadingFinished = true;  // from now on, a listener that registers is started immediately
    for (GameMode* mode : Modes()) Attempt("the start of a mode", [&] { mode->Init(); });
}

// ---- application states

void GameModeManager::OnApplicationStateChange(eApplicationState oldState, eApplicationState newState) {
    if (newState == eApplicationState::eQuiting)
        QuitApp(oldState == eApplicationState::eGame);
    else if (newState == eApplicationState::eGame)
        EnterGameState();
    else if (newState == eApplicationState::eLogin && oldState == eApplicationState::eGame)
        LeaveGameState();
}

void GameModeManager::EnterGameState() {
    m_HasEnterGameState = true;
    SetEnabled(true);
    GameStateListeners.ForEach([this](IGameStateListener& each) {
        if (m_HasEnterGameState) each.EnterGameState();  // an earlier listener may have returned to the login
    });
}

void GameModeManager::GC_Collect() {
    ReleaseAssetController::UnloadUnusedAssets();
}

// ---- game modes

void GameModeManager::ChangeMode(const std::string& newModeName) {
    GameMode* newMode = nullptr;
    for (GameMode* mode : Modes())
        if (!newMode && mode->GameModeName == newModeName) newMode = mode;
    GameMode* oldMode = CurrentMode();
    if (newMode == oldMode) return;
    LeaveCurrentMode(newMode);
    if (!newMode) return;
    currentMode_ = newMode;
    newMode->EnterMode(oldMode);
    newMode->SetEnabled(true);
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_ENTER_MODE,
                               oldMode ? MsgDispatcher::Parms{oldMode->name()} : MsgDispatcher::Parms());
}

void GameModeManager::LeaveCurrentMode(GameMode* newMode) {
    if (!newMode) BeforeStartLoading();
    MsgDispatcher::SendMessage(GlobalEventType::GSTATE_LEAVE_MODE,
                               newMode ? MsgDispatcher::Parms{newMode->name()} : MsgDispatcher::Parms());
    Ref<GameMode> mode = currentMode_;
    if (!mode) return;
    mode->SetEnabled(false);
    Attempt("leaving a mode", [&] { mode->LeaveMode(newMode); });
    currentMode_ = nullptr;
}

// ---- behaviour tree and shadow light

BehaviorTreeProxy* GameModeManager::SetupBehavior(int bid) {
    if (m_GameModeTree) BehaviorActionConfig::Instance().SetupBehavior(*m_GameModeTree, bid);
    return m_GameModeTree.get();
}
void GameModeManager::EnableBehavior() {
    if (m_GameModeTree) m_GameModeTree->EnableBehaviour();
}

void GameModeManager::SwitchShadowLight(bool on) {
    if (EnableShadowLight && ShadowLight) ShadowLight->sceneObject().SetActive(on);
}

// ---- hooks of the scripts

void GameModeManager::StartLuaApplication() {
    ScriptTable table = ScriptState::current().Table("LuaApplication");
    if (!table) return LogError("Lua table {} not exists", "LuaApplication");
    mLuaFunctionTable = std::make_shared<LuaFunctionTable>(table, int(LuaAppEvent::Max));
    mLuaFunctionTable->BindMethods<LuaAppEvent>();
    CallHook(LuaAppEvent::onAppStart);
}

// Calls a hook of the scripts. If it fails, the error is only logged, so that the client still quits in order.
void GameModeManager::CallHook(LuaAppEvent hook) {
    if (std::shared_ptr<LuaFunctionTable> hooks = mLuaFunctionTable)
        Attempt("LuaApplication", [&] { hooks->Call(int(hook)); });
}

std::optional<std::string> GameModeManager::CallScriptGameState(const std::string& name, const std::string& method,
                                                                const std::string& extra) {
    auto found = m_ScriptGameStates.find(name);
    if (found == m_ScriptGameStates.end() || !found->second.isAlive())
        return LogError("ScriptGameState {} not Found", name), std::nullopt;
    IScriptGameState& state = *found->second.target;
    if (method == "ScriptEnterGameState") return state.ScriptEnterGameState(extra);
    if (method == "ScriptLeaveGameState") return state.ScriptLeaveGameState(extra);
    return std::nullopt;
}

// Returns whether the local player's attribute record has arrived. Before the game is entered nothing waits for the
// record, so it returns true.
bool GameModeManager::HasPlayerRecord() {
    return !m_HasEnterGameState || PlayerAvatarModel::Instance().Attributes;
}

Sequence GameModeManager::WaitUntilRecvPlayerAvatarInit(std::function<void()> cb) {
    while (!PlayerAvatarModel::Instance().Attributes) co_await Seconds(0.1f);
    cb();
}

// ---- leaving and quitting

// Leaves the game when the player returns to the login: notifies the listeners, unloads the map and clears all caches.
void GameModeManager::LeaveGameState() {
    m_HasEnterGameState = false;
    LeaveCurrentMode(nullptr);
    SetEnabled(false);
    GameStateListeners.ForEach([](IGameStateListener& each) { each.LeaveGameState(); });
    PlayerAvatarModel::Instance().LeaveState();
    SceneInterface::ClearSceneMap();
    AssetPoolLoader::ClearAllCache();
    GC_Collect();
}

// Quits the client. Every step is attempted even if others fail, so that the scripts are shut down properly and the log
// is closed.
void GameModeManager::QuitApp(bool leaveGameState) {
    auto step = [](auto call) { Attempt("the end of the application", call); };
    PooledAsset::IsApplicationQuited = true;
    step([] { AppDataModel::WriteVersionJson2File(true); });
    step([] { NetWorkProtocolParser::Instance().OnLuaQuit(); });
    CallHook(LuaAppEvent::onQuitApplication);
    if (leaveGameState) step([this] { LeaveGameState(); });
    if (auto hooks = std::exchange(mLuaFunctionTable, nullptr)) hooks->Dispose();
    GameStateListeners.ForEachReversed([](IGameStateListener& each) { each.QuitApplication(); });
    for (GameMode* mode : Modes()) step([&] { mode->Fini(); });
    step([] { EffectSystemLocator::effectManager->StopAllEffect(); });
    step([] { MsgDispatcher::Instance().OnDestroy(); });
    if (LuaManager* scripts = LuaManager::Singleton()) scripts->DOApplicationQuit();
}

Sequence GameModeManager::QuitLater(float time) {
    co_await Seconds(time);
    World::current().Quit();
}

void GameModeManager::OnApplicationPause(bool pauseStatus) {
    if (pauseStatus) {
        PausedTime = DateTime::Now();
        return CallHook(LuaAppEvent::onAppPause);
    }
    if (PausedTime)
        LogInfo("Application Sleep {}ms",
                std::chrono::duration<double, std::milli>(DateTime::Now() - *PausedTime).count());
    CallHook(LuaAppEvent::onAppResume);
}

}  // namespace client
