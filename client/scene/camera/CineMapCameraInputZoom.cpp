// Zooming by mouse wheel and pinch, and the limits of the distance.
#include "client/scene/camera/CineMapCameraInput.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

constexpr float distancePerNotch = 1;  // metres for each notch of the mouse wheel

// Returns the movement of the mouse wheel, but 0 while the pointer is over a UI element, which receives the wheel
// instead.
float CineMapCameraInputAxisProviderBase::Notches() {
    const EventSystem* interface = EventSystem::current();
    return interface && interface->IsPointerOverObject() ? 0 : Input::scroll().y;
}

bool CineMapCameraInputAxisProviderBase::canZoom() const {
    if (!enableInput || !enableZoom || !m_FramingTransposer) return false;
    const auto* zoomed = m_FramingTransposer->GetComponent<engine::VirtualCamera>();
    return !zoomed || CameraRig::cameras().empty() || CameraRig::cameras().front() == zoomed;
}

void CineMapCameraEasyTouchInputAxisProvider::LateUpdate() {
    m_IsPinching = false;
    // Ends the turn when the finger rests, because a resting finger sends no swipe events.
    if (!m_RemoteInputEnabled && swipedFrame_ != Time::frameCount()) m_AxisPosition = {};
    if (!m_FramingTransposer) return;
    FramingFollower& view = *m_FramingTransposer;
    float delta = 0;
    // reset, because a resting finger sends no pinch events that would end the zoom
    m_PinchShown = std::exchange(m_DeltaPinch, 0.0f);
    if (canZoom()) {
        if (m_ZoomOper == ZoomOperate::Pinch) delta = -(m_PinchShown * zoomSpeed);
        if (m_ZoomOper == ZoomOperate::MouseScrollWheel) delta = -Notches() * distancePerNotch * zoomSpeed;
    }
    view.distance = std::max(view.minimumDistance, std::min(view.distance + delta, view.maximumDistance));
}

float CineMapCameraInputAxisProvider::Zoom() {
    if (const float notches = Notches(); m_ZoomOper == ZoomOperate::MouseScrollWheel && notches != 0)
        return -notches * distancePerNotch;
    const float pinched = m_ZoomOper == ZoomOperate::Pinch ? -(std::exchange(m_DeltaPinch, 0.0f) * zoomSpeed) : 0;
    if (pinched != 0) return pinched;
    if (std::abs(m_DeltaPosition.x) < ignoreX) m_DeltaPosition.x = 0;
    if (std::abs(m_DeltaPosition.y) < ignoreY) m_DeltaPosition.y = 0;
    if (POV) TouchBottom = isNearBottom();
    const FramingFollower& view = *m_FramingTransposer;
    const float up = m_DeltaPosition.y;
    const bool room = (up > 0 && view.distance > view.minimumDistance + bottomMove) ||
                      (up < 0 && view.distance < view.maximumDistance - bottomMove);
    return TouchBottom && room ? -std::exchange(m_DeltaPosition.y, 0.0f) : 0;
}

void CineMapCameraInputAxisProvider::LateUpdate() {
    // Gestures that had no effect in their own frame, for example during a cut-scene, mustn't move the camera later.
    if (swipedFrame_ != Time::frameCount()) m_DeltaPosition = {};
    if (!canZoom()) {
        m_DeltaPinch = 0;
        return;
    }
    float zoom = Zoom();
    if (std::abs(zoom) > minZoomSpeed) zoom = Clamp(zoom, -maxZoomSpeed, maxZoomSpeed);
    FramingFollower& view = *m_FramingTransposer;
    const float distance = view.distance + zoom;
    if (distance > view.minimumDistance && distance < view.maximumDistance) view.distance = distance;
}

}  // namespace client
