#include "client/script/LuaManager.h"

#include "client/frame/GameFrame.h"
#include "client/script/LuaLooper.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/SceneObject.h"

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

void LuaManager::OnSceneLoaded(Scene& scene, LoadMode) {
    if (levelWasLoaded_) levelWasLoaded_(scene.buildIndex());
}

// ---- per-frame work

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

// ---- shutdown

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
    // If a script itself requested the shutdown, the state must exist until that script has returned.
    if (state_->isBusy()) MainThread::Post([state = state_] {});
    state_.reset();
}

}  // namespace client
