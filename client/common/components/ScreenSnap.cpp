/*
 * Stores an anchor's position as a screen point, then projects it into the world through the
 * target camera. The point is taken when SetSnapInfo() is called, so an anchor that moves later
 * needs another call before the next snap.
 */
#include "client/common/components/ScreenSnap.h"

#include "engine/core/Lists.h"

namespace client {

void ScreenSnap::SetSnapInfo(int anchorIndex, float distance) {
    screenSnapWorldDistance = distance;
    // Used as a screen point without conversion, unlike in the overload that takes a transform.
    m_SnapScenePoint = At(screenSnapAnchorGroup, anchorIndex)->position();
}

void ScreenSnap::SetSnapInfo(int anchorIndex, float distance, Transform* target) {
    SetSnapInfo(anchorIndex, distance);
    screenSnapTarget = target;
}

void ScreenSnap::SetSnapInfo(Transform& anchorTransform, float distance, Transform* target) {
    screenSnapTarget = target;
    screenSnapWorldDistance = distance;
    m_SnapScenePoint = anchorTransform.position();
    // On a canvas that is drawn directly to the screen, positions are screen coordinates already.
    Canvas* canvas = Canvas::Above(anchorTransform);
    if (Camera* camera = canvas ? canvas->camera() : nullptr) {
        m_SnapScenePoint = camera->WorldToScreen(m_SnapScenePoint);
        m_SnapScenePoint.z = 0;
    }
}

Vec3 ScreenSnap::CaculateSnapPosition() const {
    const Ray ray = targetCamera->ScreenRay(m_SnapScenePoint.xy());
    Vec3 place = ray.origin + ray.direction * screenSnapWorldDistance;
    // Replaces z alone, so the result may leave the ray: (2, 3, 10) with keepZ 0 becomes (2, 3,
    // 0).
    if (isKeepZ) place.z = keepZ;
    return place;
}

}  // namespace client
