// Opens the debug console on a device without a keyboard: hold the upper left corner for ten seconds, then tap it five
// times. If the cache path contains "debug_forever.txt", the console opens at every start. Also passes errors to the
// error box.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/Log.h"
#include "engine/math/Vec.h"

namespace engine {
class Camera;
class RectTransform;
class Template;
}  // namespace engine

namespace client {

class AssetRef;
class CSGUIErrorBox;

class BriskDebugTCPTouchInput : public SharedSingletonBehaviour<BriskDebugTCPTouchInput> {
public:
    Ref<RectTransform> m_TLTouch;  // the area in the upper left corner that has to be touched
    float m_scaleFactor = 1;
    float m_PressTime = 10;  // seconds for which the corner must be held
    int m_PressCount = 5;
    std::string m_DebuggerAssetBundleName = "debugger/briskdebugtcproot.ab";
    Ref<SceneObject> ErrorBoxCavnasPrefab;  // template of the error box, which is created on first use

    void RegisterShowErrorBox(bool flag);
    void ShowErrorBox(const std::string& condition, const std::string& stackTrace, LogType type);
    void StartDebugger();  // opens the console; later calls do nothing

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(BriskDebugTCPTouchInput, (Component),
                         (m_TLTouch, m_scaleFactor, m_PressTime, m_PressCount, m_DebuggerAssetBundleName,
                          ErrorBoxCavnasPrefab, RegisterShowErrorBox, StartDebugger),
                         (), ())

private:
    int GetTouchCount() const;
    bool IsTouched();  // whether the screen is touched; also stores the touch's position
    bool IsInCorner() const;
    void ResetStrict();
    void Hold();
    void Tap();
    Sequence OpenAtStart();
    static void KeepLogFile();

    Ref<Camera> m_Camera;
    Vec2 m_ScreenPosition;
    bool m_WasTouchDown = false, m_StrictMode = false, m_IsLoadingDebugger = false;
    int m_StrictModeStage = 0;  // step of the gesture: 0 holding the corner, 1 tapping it
    float m_StrictModePassTime = 0;
    int m_StrictModeTouch = 0;
    Ref<SceneObject> m_Debugger;
    Ref<CSGUIErrorBox> m_CSGUIErrorBox;
    std::optional<int> errorListener_;
    // The error handler that was set before the error box replaced it.
    std::function<void(const std::string&, const std::string&, LogType)> before_;
};

}  // namespace client
