// Hosts the Lua state: creates it over several frames, runs the entry module and its function "Main", and maintains the
// state until the client quits.
//
//     LuaManager::Create(managerRoot.transform());
//     LuaManager::Singleton()->AddLuaReference(events);  // notified when the scripts are ready and before they shut down
//
// Modules are loaded from the data bundles, or from the writable folder if "lua_from_bundle" is off.
#pragma once

#include "client/script/DataProp.h"
#include "engine/core/Component.h"
#include "engine/core/Scene.h"
#include "engine/lua/ScriptState.h"

namespace client {

// Implemented by classes that hold references into the script state.
class ILuaReference {
public:
    virtual void AttachLuaReference(ScriptState& state) = 0;
    // Releases the references. May be called twice.
    virtual void DestroyLuaReference() = 0;

protected:
    ~ILuaReference() = default;
};

class LuaManager : public Component {
public:
    static constexpr size_t Max_DataProp_CacheSize = 8;

    // whether to log values that were left on the Lua stack; configuration key "log.dumpStack"
    static inline bool dumpStack = true;
    static inline bool lua_from_bundle = true;
    static inline bool enableLuaLooper = true;  // whether to call the scripts' per-frame functions
    // whether to collect some of the scripts' garbage in each frame; configuration key
    // "option.LuaConst.enableStepCollect"
    static inline bool enableStepCollect = false;
    // If set, it is called instead of the entry module and "Main".
    static inline std::function<void()> loadEntryScript;

    // Creates the manager on an object below `parent`. Only the first call has an effect.
    static void Create(Transform& parent, bool encrypted = false);
    static LuaManager* Singleton() { return singleton_.get(); }

    void Require(const std::string& modulename) { state().Require(modulename); }
    void Collect() { state().Collect(); }
    // Calls the function of this name, if the entry module defines it, to connect to a debugger.
    void ConnectEmmyLua();
    void AddLuaReference(ILuaReference& reference) { m_luaObjectRef.push_back(&reference); }
    bool IsLuaStateReady() const { return m_IsLuaStateReady; }
    void DOApplicationQuit() { Destroy(); }

    // Returns an empty object that is valid during this frame.
    static std::shared_ptr<DataProp> GetDataProp();
    static size_t pooledDataProps() { return DataPropPool.size(); }

    void Awake() override;
    void Start() override { StartSequence(Initialze()); }
    void Update() override { ReturnDataProps(); }
    void LateUpdate() override;
    void OnDestroy() override { Destroy(); }

    BOOST_DESCRIBE_CLASS(LuaManager, (Component), (dumpStack, enableStepCollect, ConnectEmmyLua), (), ())

private:
    // Returns the Lua state. Throws if the scripts aren't running.
    ScriptState& state() const { return state_ ? *state_ : throw ScriptError("the scripts aren't running"); }
    Sequence Initialze();
    Sequence BindYield();
    void InitLoader();
    void StartState();
    void StartMain();
    void Destroy();
    void OnSceneLoaded(Scene& scene, LoadMode mode);
    void ReturnDataProps();
    // Runs a script coroutine: each step returns what to wait for.
    Sequence RunSteps(ScriptFunction step);

    static inline Ref<LuaManager> singleton_;
    static inline std::vector<std::shared_ptr<DataProp>> DataPropPool, DataPropFreeList;

    std::shared_ptr<ScriptState> state_;
    std::vector<ILuaReference*> m_luaObjectRef;
    bool m_IsLuaStateReady = false;
    ScriptFunction levelWasLoaded_;
};

}  // namespace client
