// The state of the running game that all of the client needs: whether it is playing or has quit, and its cameras.
#pragma once

#include "client/frame/CameraList.h"
#include "client/frame/contracts/IMainCameraController.h"
#include "engine/core/Claimed.h"

namespace client {

class IGameApplication;

class GameFrame {
public:
    static inline bool isPlaying = false;  // true from the first application state until the application quits
    static inline bool isAppQuitted = false;
    static inline bool isLuaQuitted = false;
    static bool isQuitted() { return isAppQuitted || isLuaQuitted; }

    static inline std::shared_ptr<IGameApplication> gameApplication;
    // For small worlds without a CSGUIManager. If true, ShowOspreyObjectManager puts its objects below the object
    // "UICanvas" instead of the manager's canvases.
    static inline bool isMiniWorld = false;
    static inline bool isEditorScene = false;  // true while effects are previewed in the editor

    // Copies of the frame count and time of a recent frame, for any thread.
    static inline std::atomic<int32_t> frameCountThreadSafe = 0;
    static inline std::atomic<float> unscaledTimeThreadSafe = 0;

    static inline CameraList UICamera;

    static IMainCameraController* mainMapCameraRoot() { return m_MapCameraRoot.get().get(); }
    static void SetMainMapCameraRoot(IMainCameraController* controller) { m_MapCameraRoot = Ref(controller); }
    // Replaces the map's own camera controller for as long as the claim lasts.
    static void SetMainMapCameraRoot(IMainCameraController* controller, Claim<Ref<IMainCameraController>>& claim) {
        claim.Set(m_MapCameraRoot, controller);
    }
    static bool hasMapCamera() { return mainMapCameraRoot() != nullptr; }
    // Notifies objects that keep a pointer to the map camera. The argument is null when there is no map camera any
    // more.
    static inline Signal<void(Camera*)> mapCameraChanged;

    // Returns the camera that shows the map, or null if there is no controller.
    static Camera* mainMapCamera() { return hasMapCamera() ? mainMapCameraRoot()->targetCamera() : nullptr; }
    static Camera* mainCamera() { return mainMapCamera(); }
    static bool hasMapCameraEnable() { return enableMapCamera(); }
    static bool enableMapCamera();
    static void EnableMapCamera(bool enable);

    // The camera for character previews in windows.
    static Camera* UISceneCamera() { return m_UISceneCamera.get(); }
    static void SetUISceneCamera(Camera* camera) { m_UISceneCamera = camera; }
    static bool hasUISceneCamera() { return bool(m_UISceneCamera); }

    // Sets `camera` to the map camera if it is enabled, else to the camera for character previews. Returns false if
    // that camera doesn't exist.
    static bool GetActiveMainCamera(Camera*& camera);

private:
    static Claimed<Ref<IMainCameraController>> m_MapCameraRoot;
    static inline Ref<Camera> m_UISceneCamera;
};

}  // namespace client
