// Notifies a Lua table of events in the client: download progress and changes of the frame rate. Scripts choose the
// table by `Lua.ApplicationInterface.SetEventHandleTable("AppEvents")`.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/script/LuaFunctionTable.h"
#include "client/script/LuaManager.h"

namespace client {

class ScriptEventInterface : public Singleton<ScriptEventInterface>, public ILuaReference {
public:
    enum class LuaApplicationEvent {
        onDownloadGroupProgress = 0,
        onDeviceEvent = 1,
        onKeyPressEvent = 2,
        onPerformanceLevelChange = 3,
        Max = 4
    };
    BOOST_DESCRIBE_NESTED_ENUM(LuaApplicationEvent, onDownloadGroupProgress, onDeviceEvent, onKeyPressEvent,
                               onPerformanceLevelChange, Max)

    static inline bool s_IsLuaReady = false;
    // Notifies the chosen Lua table of the frame rate. Called by PerformanceInterface.
    static inline std::function<void(float fps)> OnPerformanceLevelChanged;

    void AttachLuaReference(ScriptState& state) override { m_LuaState = &state; }
    void DestroyLuaReference() override;
    // Chooses the Lua table whose functions are called for the client's events. Does nothing until the Lua state is
    // ready.
    void SetTable(const std::string& name);

    void OnDownloadGroupProgress(int groupID, int download);
    void OnPerformanceLevelChange(float fps);

private:
    template <class... A>
    void Call(LuaApplicationEvent event, A... arguments) {
        if (std::shared_ptr<LuaFunctionTable> table = m_LuaFunctionTable) table->Call(int(event), arguments...);
    }
    std::shared_ptr<LuaFunctionTable> m_LuaFunctionTable;
    ScriptState* m_LuaState = nullptr;
};

}  // namespace client
