#include "client/scene/camera/CineMapCameraInput.h"

#include "client/frame/config/AppDataModel.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "engine/render/Render.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/AnyText.h"

namespace client {
namespace {

float SmallerSide() {
    return float(std::max(1, std::min(Render::screenWidth(), Render::screenHeight())));
}

// Returns a movement relative to the full range, which is `screenPercent` times the screen's shorter side. If
// `screenPercent` is 0, any movement counts as the full range.
float Share(float pixels, float screenPercent) {
    const float all = screenPercent * SmallerSide();
    return all > 0 ? pixels / all : pixels == 0 ? 0 : std::copysign(1.0f, pixels);
}

bool GoesUp(SwipeDirection way) {
    return way == SwipeDirection::Up || way == SwipeDirection::UpLeft || way == SwipeDirection::UpRight;
}
bool GoesDown(SwipeDirection way) {
    return way == SwipeDirection::Down || way == SwipeDirection::DownLeft || way == SwipeDirection::DownRight;
}

}  // namespace

// ---- the common base class

bool CineMapCameraInputAxisProviderBase::onPhone() {
    return Platform::isMobile();
}

void CineMapCameraInputAxisProviderBase::Awake() {
    if (!m_Owner) m_Owner = GetComponent<engine::VirtualCamera>();
    if (!VirtualCamera) VirtualCamera = m_Owner;
    if (!m_Owner) m_Owner = VirtualCamera;
    if (m_Owner && !m_FramingTransposer) m_FramingTransposer = m_Owner->GetComponent<FramingFollower>();
    if (VirtualCamera) POV = VirtualCamera->GetComponent<OrbitAim>();
    m_TwistCache = Gestures::twistEnabled;
}

void CineMapCameraInputAxisProviderBase::Listen(GestureSignal& signal, Handler handler, bool listen) {
    if (listen)
        signal.Add({this, handler});
    else
        signal.Remove({this, handler});
}
void CineMapCameraInputAxisProviderBase::ListenToSwipes(bool listen) {
    Listen(Gestures::swipe, &CineMapCameraInputAxisProviderBase::OnSwipe, listen);
    Listen(Gestures::swipeEnd, &CineMapCameraInputAxisProviderBase::OnSwipeEnd, listen);
}

void CineMapCameraInputAxisProviderBase::SetXAxisOper(AxisOperate value) {
    m_XAxisOper = value;
    ListenToSwipes(value == AxisOperate::Swipe);
}
void CineMapCameraInputAxisProviderBase::SetYAxisOper(AxisOperate value) {
    m_YAxisOper = value;
    ListenToSwipes(value == AxisOperate::Swipe);
}
void CineMapCameraInputAxisProviderBase::SetZoomOper(ZoomOperate value) {
    m_ZoomOper = value;
    Listen(Gestures::pinch, &CineMapCameraInputAxisProviderBase::OnPinch, value == ZoomOperate::Pinch);
    Listen(Gestures::pinchEnd, &CineMapCameraInputAxisProviderBase::OnPinchEnd, value == ZoomOperate::Pinch);
}

// Disables twist gestures while two fingers zoom.
void CineMapCameraInputAxisProviderBase::OnPinch(const Gesture&) {
    if (m_TwistCache) Gestures::twistEnabled = false;
}
void CineMapCameraInputAxisProviderBase::OnPinchEnd(const Gesture&) {
    if (m_TwistCache) Gestures::twistEnabled = true;
}

// ---- input relative to the screen size

void CineMapCameraEasyTouchInputAxisProvider::Awake() {
    CineMapCameraInputAxisProviderBase::Awake();
    Instance = this;
}

void CineMapCameraEasyTouchInputAxisProvider::Start() {
    SetXAxisOper(onPhone() ? AxisOperate::Swipe : AxisOperate::Mouse);
    SetYAxisOper(onPhone() ? AxisOperate::Swipe : AxisOperate::Mouse);
    SetZoomOper(onPhone() ? ZoomOperate::Pinch : ZoomOperate::MouseScrollWheel);
}

float CineMapCameraEasyTouchInputAxisProvider::Mouse(const char* axis) const {
    // A press or a release is the last mouse event of its frame, so the movement of that frame came before it.
    const auto turns = [](int button) {
        return Input::IsMouseUp(button) || (Input::IsMouseHeld(button) && !Input::IsMouseDown(button));
    };
    return (turns(0) && pcMouseLeft) || (turns(1) && pcMouseRight) ? Input::Axis(axis) * pcSpeedScale : 0;
}

float CineMapCameraEasyTouchInputAxisProvider::GetAxisValue(int axis) {
    if (!enableInput || !enableRotate) return 0;
    if (m_RemoteInputEnabled) {
        if (axis == 0) return std::exchange(m_AxisPosition.x, 0.0f);
        m_RemoteInputEnabled = false;  // reset here, because the orbit reads the y axis last
        return axis == 1 ? std::exchange(m_AxisPosition.y, 0.0f) : 0;
    }
    auto value = [&](AxisOperate operate, float swiped, const char* mouse) {
        return operate == AxisOperate::Swipe ? swiped : operate == AxisOperate::Mouse ? Mouse(mouse) : 0;
    };
    if (axis == 0) return value(m_XAxisOper, m_AxisPosition.x, "Mouse X") * m_AxisXAngleSpeed;
    if (axis == 1) return value(m_YAxisOper, m_AxisPosition.y, "Mouse Y") * m_AxisYAngleSpeed;
    return 0;
}

void CineMapCameraEasyTouchInputAxisProvider::OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY) {
    m_AxisPosition = {x * scaleX, y * scaleY};
    m_RemoteInputEnabled = true;
}
void CineMapCameraEasyTouchInputAxisProvider::OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed) {
    m_DeltaPinch = wheelValue * zoomSpeed;
}

void CineMapCameraEasyTouchInputAxisProvider::ResetSwipe() {
    m_SwipeDirection = SwipeDirection::Other;
    m_AxisPosition = {};
}

void CineMapCameraEasyTouchInputAxisProvider::OnSwipe(const Gesture& gesture) {
    if (m_IsPinching) return;
    swipedFrame_ = Time::frameCount();
    using enum SwipeDirection;
    Vec2 moved = gesture.deltaPosition;
    // Each movement keeps to the axis of the previous one, so that a sideways swipe doesn't tilt the camera by
    // accident. After a diagonal movement, both axes are free.
    if (m_SwipeDirection == Left || m_SwipeDirection == Right) moved.y = 0;
    if (m_SwipeDirection == Up || m_SwipeDirection == Down) moved.x = 0;
    const float length = moved.length();
    const Vec2 way = length > 0.00001f ? moved / length : Vec2{};
    const float share = Share(length, swipeScreenPercent);
    m_AxisPosition = {std::clamp(way.x * share, -1.0f, 1.0f), std::clamp(way.y * share, -1.0f, 1.0f)};
    m_SwipeDirection = gesture.swipe;
    OnSwipeZoom();
}

void CineMapCameraEasyTouchInputAxisProvider::OnSwipeZoom() {
    const bool up = GoesUp(m_SwipeDirection), down = GoesDown(m_SwipeDirection);
    if (POV) m_TouchingBottom = isNearBottom() && (m_TouchingBottom || up);
    if (!m_TouchingBottom || !m_FramingTransposer) return;
    const FramingFollower& view = *m_FramingTransposer;
    const bool room = (up && view.distance > view.minimumDistance + bottomMove) ||
                      (down && view.distance < view.maximumDistance - bottomMove);
    m_DeltaPinch = room ? m_AxisPosition.y * axisBoundsZoomPushScale : 0;
    if (up) m_SwipeDirection = SwipeDirection::Other;
    m_AxisPosition.y = 0;
}

void CineMapCameraEasyTouchInputAxisProvider::OnSwipeEnd(const Gesture&) {
    m_TouchingBottom = false;
    m_DeltaPinch = 0;
    ResetSwipe();
}

void CineMapCameraEasyTouchInputAxisProvider::OnPinch(const Gesture& gesture) {
    m_IsPinching = true;
    ResetSwipe();
    const float share = Share(gesture.deltaPinch, pinchScreenPercent);
    m_DeltaPinch = std::clamp(share, -1.0f, 1.0f);
    // If a finger has just released the virtual joystick, a sudden pinch isn't intended.
    if (std::abs(share) >= 1 && Time::realTime() - OnScreenStick::idleTimestamp() < 1) m_DeltaPinch = 0;
    CineMapCameraInputAxisProviderBase::OnPinch(gesture);
}

void CineMapCameraEasyTouchInputAxisProvider::OnPinchEnd(const Gesture& gesture) {
    m_IsPinching = false;
    m_DeltaPinch = 0;
    CineMapCameraInputAxisProviderBase::OnPinchEnd(gesture);
}

void CineMapCameraEasyTouchInputAxisProvider::ActiveInputView() {
    if (m_InputView) m_InputView->sceneObject().SetActive(true);
    RefreshView();
}

void CineMapCameraEasyTouchInputAxisProvider::Update() {
    if (!std::exchange(m_ViewDirty, false) || !m_InputView) return;
    struct {
        const char* path;
        float value, minimum, maximum;
    } sliders[] = {
        {"Panel/zoomSpeed/Slider", zoomSpeed, 0.5f, 5},
        {"Panel/swipeScreenPercent/Slider", swipeScreenPercent, 0, 1},
        {"Panel/axisXAngleSpeed/Slider", m_AxisXAngleSpeed, 60, 180},
        {"Panel/axisYAngleSpeed/Slider", m_AxisYAngleSpeed, 60, 180},
        {"Panel/pinchScreenPercent/Slider", pinchScreenPercent, 0, 1},
        {"Panel/axisBoundsZoomPushScale/Slider", axisBoundsZoomPushScale, 0.5f, 5},
    };
    for (const auto& each : sliders) {
        Transform* found = m_InputView->Find(each.path);
        Slider* slider = found ? found->GetComponent<Slider>() : nullptr;
        if (!slider) continue;
        slider->SetMinValue(each.minimum);
        slider->SetMaxValue(each.maximum);
        slider->SetValue(each.value);
        Transform* label = found->Find("Text");
        if (AnyText* text = label ? label->GetComponent<AnyText>() : nullptr)
            text->SetText(fmt::format("{}", each.value));
    }
}

void CineMapCameraEasyTouchInputAxisProvider::OnGUI() {
    if (!showDebugGUI) return;
    const float swipe = swipeScreenPercent * SmallerSide(), pinch = pinchScreenPercent * SmallerSide();
    Box("swipeRect", Rect{64, 64, swipe, swipe});
    Box("pinchRect", Rect{64 + swipe, 64, pinch, pinch});
    Box("swipeDistance", Rect{64, swipe + 72, swipe * m_AxisPosition.x, -(swipe * m_AxisPosition.y)});
    Box("pinchDistance", Rect{64 + swipe, pinch + 72, pinch * m_PinchShown, 16});
}

// ---- input in pixels, and keys

void CineMapCameraInputAxisProvider::Awake() {
    CineMapCameraInputAxisProviderBase::Awake();
    Instance = this;
}

void CineMapCameraInputAxisProvider::Start() {
    SetXAxisOper(onPhone() ? AxisOperate::Swipe : AxisOperate::Key);
    SetYAxisOper(onPhone() ? AxisOperate::Swipe : AxisOperate::Key);
    SetZoomOper(onPhone() ? ZoomOperate::Pinch : ZoomOperate::MouseScrollWheel);
}

float CineMapCameraInputAxisProvider::GetAxisValue(int axis) {
    if (!enableInput || !enableRotate) return 0;
    return axis == 0 ? XValue() : axis == 1 ? YValue() : 0;
}

static bool Holds(KeyCode key) {
    return Input::IsHeld(key) && !Input::keysAreTyped();
}

// Returns how far a held key turns the camera in this frame: 60 degrees per second, at any frame rate and in slow motion.
static float Turn(float sensitivity) {
    return sensitivity * 60 * Time::unscaledDelta();
}

float CineMapCameraInputAxisProvider::XValue() {
    switch (m_XAxisOper) {
        case AxisOperate::Key: {
            const bool other = AppDataModel::AppConfig_GetBool(VorlinDaTing);
            if (Holds(other ? KeyCode::Q : KeyCode::A)) return -Turn(keySensitivityForXAxis);
            return Holds(other ? KeyCode::E : KeyCode::D) ? Turn(keySensitivityForXAxis) : 0;
        }
        case AxisOperate::Swipe:
            return std::exchange(m_DeltaPosition.x, 0.0f);
        case AxisOperate::Mouse:
            return Input::Axis("Mouse X");
        default:
            return 0;
    }
}

float CineMapCameraInputAxisProvider::YValue() {
    switch (m_YAxisOper) {
        case AxisOperate::Key: {
            const bool other = AppDataModel::AppConfig_GetBool(VorlinDaTing);
            if (Holds(other ? KeyCode::Z : KeyCode::S)) return Turn(keySensitivityForYAxis);
            return Holds(other ? KeyCode::X : KeyCode::W) ? -Turn(keySensitivityForYAxis) : 0;
        }
        case AxisOperate::Swipe:
            return std::exchange(m_DeltaPosition.y, 0.0f);
        case AxisOperate::Mouse:
            return Input::Axis("Mouse Y");
        default:
            return 0;
    }
}

void CineMapCameraInputAxisProvider::OnSwipe(const Gesture& gesture) {
    swipedFrame_ = Time::frameCount();
    m_DeltaPosition = gesture.deltaPosition;
}
void CineMapCameraInputAxisProvider::OnPinch(const Gesture& gesture) {
    m_DeltaPinch = gesture.deltaPinch;
    CineMapCameraInputAxisProviderBase::OnPinch(gesture);
    Listen(Gestures::swipe, &CineMapCameraInputAxisProviderBase::OnSwipe, false);
}
void CineMapCameraInputAxisProvider::OnPinchEnd(const Gesture& gesture) {
    CineMapCameraInputAxisProviderBase::OnPinchEnd(gesture);
    if (m_XAxisOper == AxisOperate::Swipe || m_YAxisOper == AxisOperate::Swipe)
        Listen(Gestures::swipe, &CineMapCameraInputAxisProviderBase::OnSwipe, true);
}

}  // namespace client
