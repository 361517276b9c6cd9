#include "client/debug/demo/ArtPreviewEntry.h"

#include "engine/core/SceneObject.h"
#include "engine/lua/ScriptState.h"

namespace client {

// Keeps this object when scenes change: its own scene is unloaded when the next one is loaded.
void ArtPreviewEntry::Start() {
    sceneObject().KeepAcrossScenes();
    if (waitPreviewReadyRoot) {
        if (!waitPreviewReadyRoot->transform().IsChildOf(transform())) waitPreviewReadyRoot->KeepAcrossScenes();
        waitPreviewReadyRoot->SetActive(true);
    }
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE,
                                    {this, &ArtPreviewEntry::OnSceneLoaded});
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH,
                                    {this, &ArtPreviewEntry::OnLuaUpdated});
    Scenes::Load(entryScene);
}

void ArtPreviewEntry::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE,
                                       {this, &ArtPreviewEntry::OnSceneLoaded});
    MsgDispatcher::RemoveEventListener(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH,
                                       {this, &ArtPreviewEntry::OnLuaUpdated});
}

void ArtPreviewEntry::OnSceneLoaded(const MsgDispatcher::Parms& parms) {
    if (!parms.empty() && parms[0].isText() && parms[0].As<std::string>() == readyScene) PreviewReady();
}

void ArtPreviewEntry::PreviewReady() {
    if (waitPreviewReadyRoot) waitPreviewReadyRoot->SetActive(false);
    if (Scenes::Find(readyScene)) Scenes::Unload(readyScene);
    if (SceneObject* login = SceneObject::Find("LoginSceneRoot_1(Clone)")) Destroy(*login);
    InvokeLuaMethod("UIManager:closeWindow('UILogin')");
}

void ArtPreviewEntry::ModifyLoginLuaCfg() {
    InvokeLuaMethod("require 'lua.tools.artpreviewentry'");
}

void ArtPreviewEntry::InvokeLuaMethod(const std::string& text) {
    if (ScriptState::exists()) ScriptState::current().Run(text);
}

}  // namespace client
