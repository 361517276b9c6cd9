// Start-up of the scripts, in order: class bindings, built-in functions, the entry module, and its `Main`.
#include "client/files/DataLoader.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/script/BaseScript.h"
#include "client/script/EngineClasses.h"
#include "client/script/LuaLooper.h"
#include "client/script/LuaManager.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

Sequence LuaManager::Initialze() {
    state_ = std::make_shared<ScriptState>();
    co_await EndOfFrame();
    InitLoader();
    co_await EndOfFrame();
    state_->ClearStack();
    co_await BindYield();
    co_await EndOfFrame();
    StartState();
    co_await EndOfFrame();
    if (enableLuaLooper) {
        sceneObject().AddComponent<LuaLooper>();
        co_await EndOfFrame();
    }
    for (size_t i = 0; i < m_luaObjectRef.size(); ++i) m_luaObjectRef[i]->AttachLuaReference(*state_);
    m_IsLuaStateReady = true;
    StartMain();
    co_await EndOfFrame();
    IGameStateHub::Instance().StartLuaApplication();
}

// Binds all classes, spread over several frames, since doing it in a single one would cause a noticeable pause.
Sequence LuaManager::BindYield() {
    constexpr double perFrame = 0.004;  // seconds that binding may take in each frame
    BindEngineClasses();
    double begin = Time::realTime();
    for (ScriptOffer bind : ScriptOffers()) {
        bind();
        if (Time::realTime() - begin < perFrame) continue;
        co_await EndOfFrame();
        begin = Time::realTime();
    }
    co_await EndOfFrame();
}

void LuaManager::InitLoader() {
    state_->SetLoader([](const std::string& path) -> std::optional<ScriptState::Module> {
        if (lua_from_bundle)
            return ScriptState::Module{std::string(AsText(DataLoader::ReadData(path))), !DataLoader::IsInjected(path)};
        fs::path file = fs::path(GamePath::writablePath) / (path + ".lua");
        if (!fs::exists(file)) return std::nullopt;
        return ScriptState::Module{std::string(AsText(ReadFile(file)))};
    });
}

void LuaManager::StartState() {
    state_->SetFunction("LogText", [](lua_State* state) { return LogInfo("{}", script::GetText(state, 1)), 0; });
    state_->SetFunction("LogScriptError",
                        [](lua_State* state) { return LogError("{}", script::GetText(state, 1)), 0; });
    state_->SetFunction("RunSteps", [](lua_State* state) {
        LuaManager& self = *singleton_;
        self.StartSequence(self.RunSteps(script::Get<ScriptFunction>(state, 1)));
        return 0;
    });
    state_->Run(baseScript, "base");
    state_->Run(beatScript, "beats");
}

static std::string EntryModule() {
    return AppDataModel::AppConfig_GetString("entry", "main").value_or("main");
}

void LuaManager::StartMain() {
    if (loadEntryScript) return loadEntryScript();
    state_->Require(EntryModule());
    levelWasLoaded_ = state_->Function("OnLevelWasLoaded");
    ScriptFunction main = state_->Function("Main");
    if (!main) throw ScriptError("the scripts have no function Main");
    main();
}

void LuaManager::ConnectEmmyLua() {
    state().Require(EntryModule());
    if (ScriptFunction connect = state().Function("ConnectEmmyLua")) connect();
}

}  // namespace client
