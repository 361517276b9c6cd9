/*
 * Passes client events on to functions of one Lua table: SetTable looks it up in the attached Lua
 * state and installs callbacks, which lead back through the singleton to Call.
 */
#include "client/script_api/ScriptEventInterface.h"

#include "client/assets/patch/UpdateDefines.h"
#include "engine/core/Log.h"

namespace client {

// The member is cleared before Dispose, so an event raised meanwhile finds no table. The callbacks
// from SetTable stay installed and do nothing until a table is set again.
void ScriptEventInterface::DestroyLuaReference() {
    if (auto table = std::exchange(m_LuaFunctionTable, nullptr)) table->Dispose();
    m_LuaState = nullptr;
}

void ScriptEventInterface::SetTable(const std::string& name) {
    if (!m_LuaState) return;
    ScriptTable table = m_LuaState->Table(name);
    // An unknown name leaves the former table in use.
    if (!table) return LogError("Lua table {} not exists", name);
    m_LuaFunctionTable = std::make_shared<LuaFunctionTable>(table, int(LuaApplicationEvent::Max));
    m_LuaFunctionTable->BindMethods<LuaApplicationEvent>();
    UpdateDefines::groupDownloadProgress = [](int group, int download) {
        Instance().OnDownloadGroupProgress(group, download);
    };
    OnPerformanceLevelChanged = [](float fps) { Instance().OnPerformanceLevelChange(fps); };
    s_IsLuaReady = true;
}

void ScriptEventInterface::OnDownloadGroupProgress(int groupID, int download) {
    Call(LuaApplicationEvent::onDownloadGroupProgress, groupID, download);
}
void ScriptEventInterface::OnPerformanceLevelChange(float fps) {
    Call(LuaApplicationEvent::onPerformanceLevelChange, fps);
}

}  // namespace client
