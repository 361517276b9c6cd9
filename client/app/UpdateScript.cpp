// Waits until the scripts have patched the client, then starts the LoadingScript, which loads what the login needs.
#include "client/app/UpdateScript.h"
#include "client/app/LoadingScript.h"
#include "client/app/PlinthModuleInitializer.h"
#include "client/app/UpdateScriptUtils.h"
#include "client/frame/MsgDispatcher.h"
#include "client/script/LuaManager.h"

namespace client {

void UpdateScript::Start() {
    s_Instance = this;
    LoadingScriptComponent = GetComponent<LoadingScript>();
    sceneObject().AddComponent<UpdateScriptUtils>();
    StartSequence(DOStart());
}

Sequence UpdateScript::DOStart() {
    auto modules = std::make_shared<PlinthModuleInitializer_MobileAndPC>();
    co_await PlinthModuleInitializer::InitializeModules(modules);
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH,
                                    {this, &UpdateScript::OnLuaUpdateFinish});
    // Waits until the Lua scripts run, since only they listen to the event that is sent next.
    co_await Until([] { return LuaManager::Singleton() && LuaManager::Singleton()->IsLuaStateReady(); });
    MsgDispatcher::SendMessageDelay(GlobalEventType::APPLICATION_EVT_UPDATE_INITUI);
    if (enabled()) LogInfo("start-up waits until the scripts send APPLICATION_EVT_LUA_UPDATE_FINISH");
}

void UpdateScript::OnLuaUpdateFinish(const Variant::List&) {
    MsgDispatcher::RemoveEventListener(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH,
                                       {this, &UpdateScript::OnLuaUpdateFinish});
    EnableLoadScript();
}

void UpdateScript::EnableLoadScript() {
    SetEnabled(false);
    if (LoadingScriptComponent) LoadingScriptComponent->SetEnabled(true);
    LoadingScriptComponent = nullptr;
    s_Instance = nullptr;
}

void UpdateScript::OnDestroy() {
    if (Instance() == this) s_Instance = nullptr;
}

}  // namespace client
