#include "client/script/LuaManager.h"

#include "client/files/DataLoader.h"
#include "client/files/GamePath.h"
#include "client/frame/GameFrame.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/script/BaseScript.h"
#include "client/script/EngineClasses.h"
#include "client/script/LuaLooper.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void LuaManager::Create(Transform& parent, bool) {
    if (singleton_) return;
    SceneObject& object = SceneObject::Create("LuaManager");
    object.transform().SetParent(&parent);
    singleton_ = &object.AddComponent<LuaManager>();
}

void LuaManager::Awake() {
    Scenes::loaded.Add({this, &LuaManager::OnSceneLoaded});
}

// ---- start-up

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

// All classes at once would be felt in their frame.
Sequence LuaManager::BindYield() {
    constexpr double perFrame = 0.004;  // seconds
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
        return self.StartSequence(self.RunSteps(script::Get<ScriptFunction>(state, 1))), 0;
    });
    state_->Run(baseScript, "base");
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
    state_->Require(EntryModule());
    if (ScriptFunction connect = state_->Function("ConnectEmmyLua")) connect();
}

void LuaManager::OnSceneLoaded(Scene& scene, LoadMode) {
    if (levelWasLoaded_) levelWasLoaded_(scene.buildIndex());
}

// ---- every frame

std::shared_ptr<DataProp> LuaManager::GetDataProp() {
    std::shared_ptr<DataProp> bag =
        DataPropPool.empty() ? std::make_shared<DataProp>() : std::move(DataPropPool.back());
    if (!DataPropPool.empty()) DataPropPool.pop_back();
    bag->Clear();
    return DataPropFreeList.emplace_back(std::move(bag));
}

void LuaManager::ReturnDataProps() {
    if (!m_IsLuaStateReady) return;
    for (std::shared_ptr<DataProp>& bag : DataPropFreeList)
        if (DataPropPool.size() < Max_DataProp_CacheSize && bag.use_count() == 1)
            DataPropPool.push_back(std::move(bag));
    DataPropFreeList.clear();
}

void LuaManager::LateUpdate() {
    if (!m_IsLuaStateReady) return;
    if (enableStepCollect) state_->CollectStep();
    int top = state_->stackTop();
    if (top == 0) return;
    LogError("lua stack top error {}", top);
    if (dumpStack) LogError("{}", state_->DescribeStack());
    state_->ClearStack();
}

Sequence LuaManager::RunSteps(ScriptFunction step) {
    for (;;) {
        auto [wait, seconds] = [&] {
            ScriptCall call(step);
            call.Run(2);
            return std::pair(call.Result<int>(1), call.Result<float>(2));
        }();
        if (wait == 1)
            co_await NextFrame();
        else if (wait == 2)
            co_await Seconds(seconds);
        else if (wait == 3)
            co_await EndOfFrame();
        else if (wait == 4)
            co_await FixedStep();
        else
            co_return;
    }
}

// ---- the end

void LuaManager::Destroy() {
    m_IsLuaStateReady = false;
    for (size_t i = 0; i < m_luaObjectRef.size(); ++i) m_luaObjectRef[i]->DestroyLuaReference();
    GameFrame::isLuaQuitted = true;
    if (!state_) return;
    Scenes::loaded.Remove({this, &LuaManager::OnSceneLoaded});
    StopAllSequences();
    try {
        if (ScriptFunction quit = state_->Function("OnApplicationQuit")) quit();
    } catch (const std::exception& e) {
        LogException(e, "OnApplicationQuit");
    }
    levelWasLoaded_.Release();
    if (LuaLooper* looper = GetComponent<LuaLooper>()) engine::Destroy(*looper);
    // A script that asked for the end still has to return.
    if (state_->isBusy()) MainThread::Post([state = state_] {});
    state_.reset();
}

}  // namespace client
