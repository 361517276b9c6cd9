// Turns and zooms the map's camera by touch, mouse and keys. The camera's template chooses one of two components:
//
//     CineMapCameraEasyTouchInputAxisProvider    swipes and pinches relative to the screen size; mouse drags
//     CineMapCameraInputAxisProvider             swipes in pixels; keys
//
// Near the lower end of the orbit an upward swipe moves the camera closer instead of tilting it.
#pragma once

#include "client/Common.h"
#include "engine/input/Gestures.h"
#include "engine/render/rig/RigStages.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class CineMapCameraInputAxisProviderBase : public ImmediateDrawer, public OrbitInput {
public:
    enum class AxisOperate { None = 0, Mouse = 1, Swipe = 2, Key = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(AxisOperate, None, Mouse, Swipe, Key)
    enum class ZoomOperate { None = 0, MouseScrollWheel = 1, Pinch = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(ZoomOperate, None, MouseScrollWheel, Pinch)

    bool enableInput = true, enableZoom = true, enableRotate = true;
    // The camera that is zoomed, and the camera whose orbit is turned. If not set, those on the same object.
    Ref<engine::VirtualCamera> m_Owner, VirtualCamera;
    Ref<FramingFollower> m_FramingTransposer;
    Ref<OrbitAim> POV;
    float keySensitivityForXAxis = 1, keySensitivityForYAxis = 1;
    float bottomRange = 1;  // the orbit counts as being at its lower end up to this many degrees above it

    AxisOperate xAxisOper() const { return m_XAxisOper; }
    AxisOperate yAxisOper() const { return m_YAxisOper; }
    ZoomOperate zoomOper() const { return m_ZoomOper; }
    // Choose the gesture for each axis. Each call adds a listener: if both axes use Swipe, every swipe is handled
    // twice.
    void SetXAxisOper(AxisOperate value);
    void SetYAxisOper(AxisOperate value);
    void SetZoomOper(ZoomOperate value);

    void Awake() override;
    void OnGUI() override {}

    BOOST_DESCRIBE_CLASS(CineMapCameraInputAxisProviderBase, (ImmediateDrawer),
                         (enableInput, enableZoom, enableRotate, m_Owner, VirtualCamera, m_FramingTransposer, POV,
                          keySensitivityForXAxis, keySensitivityForYAxis, bottomRange),
                         (), ())

    // Gesture handlers
    virtual void OnSwipe(const Gesture& gesture) = 0;
    virtual void OnSwipeEnd(const Gesture& gesture) = 0;
    virtual void OnPinch(const Gesture& gesture);
    virtual void OnPinchEnd(const Gesture& gesture);

protected:
    using Handler = void (CineMapCameraInputAxisProviderBase::*)(const Gesture&);
    void Listen(GestureSignal& signal, Handler handler, bool listen);
    void ListenToSwipes(bool listen);
    bool isNearBottom() const { return POV->vertical.value - bottomRange < POV->vertical.minimum; }
    static bool onPhone();
    static float Notches();  // returns by how many notches the mouse wheel was turned in this frame
    // Returns false also while another virtual camera than the zoomed one is shown, for example in a cut-scene.
    bool canZoom() const;

    AxisOperate m_XAxisOper = AxisOperate::None, m_YAxisOper = AxisOperate::None;
    ZoomOperate m_ZoomOper = ZoomOperate::None;
    float m_DeltaPinch = 0;
    bool m_TwistCache = false;
    int swipedFrame_ = -1;  // the frame of the latest swipe event
};

class CineMapCameraEasyTouchInputAxisProvider : public CineMapCameraInputAxisProviderBase {
public:
    static inline Ref<CineMapCameraEasyTouchInputAxisProvider> Instance;
    float pcSpeedScale = 0.1f;
    bool pcMouseLeft = false, pcMouseRight = true;
    float zoomSpeed = 1, bottomMove = 0.01f;
    // A swipe or pinch has its full effect when it covers this share of the screen's shorter side.
    float swipeScreenPercent = 0.3f, pinchScreenPercent = 0.3f;
    float axisBoundsZoomPushScale = 2;
    bool showDebugGUI = false;
    float m_AxisXAngleSpeed = 60, m_AxisYAngleSpeed = 60;
    Ref<Transform> m_InputView;  // sliders for tuning the settings

    float GetAxisValue(int axis) override;
    void OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY);
    void OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed);
    void RefreshView() { m_ViewDirty = true; }
    void ActiveInputView();
    // Called by the tuning sliders.
    void SetZoomSpeedValue(float value) { Tune(zoomSpeed, value); }
    void SetSwipeScreenPercentValue(float value) { Tune(swipeScreenPercent, value); }
    void SetPinchScreenPercentValue(float value) { Tune(pinchScreenPercent, value); }
    void SetAxisBoundsZoomPushScaleValue(float value) { Tune(axisBoundsZoomPushScale, value); }
    void SetAxisXAngleSpeedValue(float value) { Tune(m_AxisXAngleSpeed, value); }
    void SetAxisYAngleSpeedValue(float value) { Tune(m_AxisYAngleSpeed, value); }

    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;
    void OnGUI() override;

    BOOST_DESCRIBE_CLASS(CineMapCameraEasyTouchInputAxisProvider, (CineMapCameraInputAxisProviderBase),
                         (pcSpeedScale, pcMouseLeft, pcMouseRight, zoomSpeed, bottomMove, swipeScreenPercent,
                          pinchScreenPercent, axisBoundsZoomPushScale, showDebugGUI, m_AxisXAngleSpeed,
                          m_AxisYAngleSpeed, m_InputView, RefreshView, ActiveInputView, SetZoomSpeedValue,
                          SetSwipeScreenPercentValue, SetPinchScreenPercentValue, SetAxisBoundsZoomPushScaleValue,
                          SetAxisXAngleSpeedValue, SetAxisYAngleSpeedValue),
                         (), ())

private:
    void OnSwipe(const Gesture& gesture) override;
    void OnSwipeEnd(const Gesture& gesture) override;
    void OnPinch(const Gesture& gesture) override;
    void OnPinchEnd(const Gesture& gesture) override;
    void OnSwipeZoom();
    void ResetSwipe();
    void Tune(float& setting, float value) {
        setting = value;
        RefreshView();
    }
    float Mouse(const char* axis) const;

    bool m_RemoteInputEnabled = false, m_IsPinching = false, m_TouchingBottom = false, m_ViewDirty = false;
    Vec2 m_AxisPosition;  // the current input for the orbit's two axes, -1 to 1
    SwipeDirection m_SwipeDirection = SwipeDirection::Other;
    float m_PinchShown = 0;  // the latest pinch, for the debug display
};

class CineMapCameraInputAxisProvider : public CineMapCameraInputAxisProviderBase {
public:
    // Configuration key. If it is set, the keys Q, E, Z and X turn the camera instead of A, D, S and W.
    static inline const std::string VorlinDaTing = "VorlinDaTing";
    static inline Ref<CineMapCameraInputAxisProvider> Instance;
    float zoomSpeed = 0.5f, maxZoomSpeed = 10, minZoomSpeed = 0.1f;
    float ignoreX = 0.1f, ignoreY = 0.1f, bottomMove = 5;

    float GetAxisValue(int axis) override;
    void Awake() override;
    void Start() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CineMapCameraInputAxisProvider, (CineMapCameraInputAxisProviderBase),
                         (zoomSpeed, maxZoomSpeed, minZoomSpeed, ignoreX, ignoreY, bottomMove), (), ())

private:
    void OnSwipe(const Gesture& gesture) override;
    void OnSwipeEnd(const Gesture& gesture) override { TouchBottom = false; }
    void OnPinch(const Gesture& gesture) override;
    void OnPinchEnd(const Gesture& gesture) override;
    float XValue();
    float YValue();
    float Zoom();

    Vec2 m_DeltaPosition;
    bool TouchBottom = false;
};

}  // namespace client
