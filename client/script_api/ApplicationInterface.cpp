#include "client/script_api/ApplicationInterface.h"

#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/pools/ObjectPool.h"
#include "client/script_api/ScriptEventInterface.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"

namespace client {

void ApplicationInterface::SetEventHandleTable(const std::string& name) {
    ScriptEventInterface::Instance().SetTable(name);
}

void ApplicationInterface::ConnectDebugServer(const std::string& ip, const std::string& port) {
    if (!debugServer) throw NotImplemented("there is no debug console");
    debugServer(ip, port);
}

void ApplicationInterface::SetLogEnabled(bool enable) {
    Log::enabled = enable;
}
std::string ApplicationInterface::EscapeURL(const std::string& url) {
    return EscapeUrl(url);
}
std::string ApplicationInterface::UnEscapeURL(const std::string& url) {
    return UnescapeUrl(url);
}

void MemoryInterface::OnLowMemory() {
    ClearObjectPools();
    UnloadUnusedAssets();
}

void MemoryInterface::ClearObjectPools() {
    ObjectPoolStatistics::ClearObjectPools();
}

void MemoryInterface::UnloadUnusedAssets() {
    if (ScriptState::exists()) {
        ScriptState::current().CollectStep();
        ScriptState::current().Collect();
    }
    ReleaseAssetController::UnloadUnusedAssets();
}

void MemoryInterface::GC_Collect() {
    if (ScriptState::exists()) ScriptState::current().Collect();
}

}  // namespace client
