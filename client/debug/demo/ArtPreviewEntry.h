// Starts the game for artists: opens a scene of their choice and skips the login.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Component.h"

namespace client {

class ArtPreviewEntry : public Component {
public:
    std::string entryScene = "Main", readyScene = "192";
    Ref<SceneObject> waitPreviewReadyRoot;  // shown until the preview is ready

    void ModifyLoginLuaCfg();  // runs the preview's script, which changes the login
    void PreviewReady();
    static void InvokeLuaMethod(const std::string& text);

    void Start() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(ArtPreviewEntry, (Component),
                         (entryScene, readyScene, waitPreviewReadyRoot, ModifyLoginLuaCfg, PreviewReady,
                          InvokeLuaMethod),
                         (), ())

private:
    void OnSceneLoaded(const MsgDispatcher::Parms& parms);
    void OnLuaUpdated(const MsgDispatcher::Parms&) { ModifyLoginLuaCfg(); }
};

}  // namespace client
