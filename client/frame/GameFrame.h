// What the whole client knows about the running game: is it playing, has it quit, through which cameras is it seen.
#pragma once

#include "client/frame/CameraList.h"
#include "client/frame/contracts/IMainCameraController.h"
#include "engine/core/Claimed.h"

namespace client {

class IGameApplication;

class GameFrame {
public:
    static inline bool isPlaying = false;  // from the first application state until the end
    static inline bool isAppQuitted = false;
    static inline bool isLuaQuitted = false;
    static bool isQuitted() { return isAppQuitted || isLuaQuitted; }

    static inline std::shared_ptr<IGameApplication> gameApplication;
    static inline bool isMiniWorld = false;    // figures in windows stand below "UICanvas"
    static inline bool isEditorScene = false;  // effects are being previewed

    // Copies of a recent frame's clocks, for any thread.
    static inline std::atomic<int32_t> frameCountThreadSafe = 0;
    static inline std::atomic<float> unscaledTimeThreadSafe = 0;

    static inline CameraList UICamera;

    static IMainCameraController* mainMapCameraRoot() { return m_MapCameraRoot.get().get(); }
    static void SetMainMapCameraRoot(IMainCameraController* controller) { m_MapCameraRoot = Ref(controller); }
    // In place of the map's own for as long as the claim lasts.
    static void SetMainMapCameraRoot(IMainCameraController* controller, Claim<Ref<IMainCameraController>>& claim) {
        claim.Set(m_MapCameraRoot, controller);
    }
    static bool hasMapCamera() { return mainMapCameraRoot() != nullptr; }
    // Tells those who keep the map camera; none when it goes.
    static inline Signal<void(Camera*)> mapCameraChanged;

    // None without a controller.
    static Camera* mainMapCamera() { return hasMapCamera() ? mainMapCameraRoot()->targetCamera() : nullptr; }
    static Camera* mainCamera() { return mainMapCamera(); }
    static bool hasMapCameraEnable() { return enableMapCamera(); }
    static bool enableMapCamera();
    static void EnableMapCamera(bool enable);

    // Shows the figures inside windows.
    static Camera* UISceneCamera() { return m_UISceneCamera.get(); }
    static void SetUISceneCamera(Camera* camera) { m_UISceneCamera = camera; }
    static bool hasUISceneCamera() { return bool(m_UISceneCamera); }

    // The map camera when it is on, else the windows' one.
    static bool GetActiveMainCamera(Camera*& camera);

private:
    static Claimed<Ref<IMainCameraController>> m_MapCameraRoot;
    static inline Ref<Camera> m_UISceneCamera;
};

}  // namespace client
