// The scripts' host: brings the script state up step by step at the ends of frames, runs the entry module and its
// function "Main", and looks after the state until the client quits.
//
//     LuaManager::Create(managerRoot.transform());
//     LuaManager::Singleton()->AddLuaReference(events);      // told when scripts are ready, and when they go away
//
// Modules come from the data bundles, or, with "lua_from_bundle" off, from the folder of the writable files.
#pragma once

#include "client/script/DataProp.h"
#include "engine/core/Component.h"
#include "engine/core/Scene.h"
#include "engine/lua/ScriptState.h"

namespace client {

// Who keeps something of the script state.
class ILuaReference {
public:
    virtual void AttachLuaReference(ScriptState& state) = 0;
    // May come twice.
    virtual void DestroyLuaReference() = 0;

protected:
    ~ILuaReference() = default;
};

class LuaManager : public Component {
public:
    static constexpr size_t Max_DataProp_CacheSize = 8;

    static inline bool dumpStack = true;  // "log.dumpStack"
    static inline bool lua_from_bundle = true;
    static inline bool enableLuaLooper = true;     // scripts get their beat every frame
    static inline bool enableStepCollect = false;  // "option.LuaConst.enableStepCollect"
    // Instead of entry module and "Main".
    static inline std::function<void()> loadEntryScript;

    // Once; later calls change nothing.
    static void Create(Transform& parent, bool encrypted = false);
    static LuaManager* Singleton() { return singleton_.get(); }

    void Require(const std::string& modulename) { state().Require(modulename); }
    void Collect() { state().Collect(); }
    // The entry module may define a function of this name that calls a developer's debugger.
    void ConnectEmmyLua();
    void AddLuaReference(ILuaReference& reference) { m_luaObjectRef.push_back(&reference); }
    bool IsLuaStateReady() const { return m_IsLuaStateReady; }
    void DOApplicationQuit() { Destroy(); }

    // A cleared bag for this frame.
    static std::shared_ptr<DataProp> GetDataProp();
    static size_t pooledDataProps() { return DataPropPool.size(); }

    void Awake() override;
    void Start() override { StartSequence(Initialze()); }
    void Update() override { ReturnDataProps(); }
    void LateUpdate() override;
    void OnDestroy() override { Destroy(); }

    BOOST_DESCRIBE_CLASS(LuaManager, (Component), (dumpStack, enableStepCollect, ConnectEmmyLua), (), ())

private:
    // Throws before the scripts begin and after they have ended.
    ScriptState& state() const { return state_ ? *state_ : throw ScriptError("there are no scripts now"); }
    Sequence Initialze();
    Sequence BindYield();
    void InitLoader();
    void StartState();
    void StartMain();
    void Destroy();
    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void ReturnDataProps();
    // A coroutine of a script: each step tells what it waits for.
    Sequence RunSteps(ScriptFunction step);

    static inline Ref<LuaManager> singleton_;
    static inline std::vector<std::shared_ptr<DataProp>> DataPropPool, DataPropFreeList;

    std::shared_ptr<ScriptState> state_;
    std::vector<ILuaReference*> m_luaObjectRef;
    bool m_IsLuaStateReady = false;
    ScriptFunction levelWasLoaded_;
};

}  // namespace client
