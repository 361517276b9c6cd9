/*
 * Flies icons over the interface from the screen position of a place on the map to that of
 * `toTarget`. NewEffect() checks the conditions, then Fly() takes an idle icon or creates one and
 * starts its tween, stored in `tweenCache` under a flight number. Each update aims the tween at
 * the target again, and completion returns the icon to `recycle`.
 */
#include "client/gui/display/EXPGetEffect.h"

#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Scene.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

EXPGetEffect* EXPGetEffect::Instance() {
    if (!instance_) instance_ = SceneObject::FindComponent<EXPGetEffect>();
    return instance_.get();
}
// Must be called again whenever `validScenes` changes, since NewEffect() looks only at this copy.
void EXPGetEffect::UpdateScenes() {
    validScenesCache = {validScenes.begin(), validScenes.end()};
}

void EXPGetEffect::NewEffect(const Vec3& fromPosition, bool force) {
    const Camera* map = MapCameraLocator::mainMapCamera();
    EXPGetEffect* self = map ? Instance() : nullptr;
    if (!self || !self->effectPrefab || (!force && !self->validScenesCache.contains(Scenes::active().name()))) return;
    const SceneObject* interface = SceneObject::FindWithTag("UI_Camera");
    if (const Ref<Camera> camera = interface ? interface->GetComponent<Camera>() : nullptr)
        self->Fly(fromPosition, *map, camera);
}

void EXPGetEffect::Fly(const Vec3& fromPosition, const Camera& map, const Ref<Camera>& interface) {
    const Ref<RectTransform> icon = &TakeIcon();
    // Without a target the icon stays at its start until the duration is over.
    const Vec2 from = Place(map, fromPosition), to = toTarget ? Place(*interface, toTarget->position()) : from;
    icon->SetAnchoredPosition(from);
    icon->sceneObject().SetActive(true);
    const int flight = ++lastFlight_;
    Tween& tween = tweenCache[flight] = InterfaceTweens::MoveAnchored(*icon, to, duration);
    tween.OnUpdate([this, icon, interface, from, flight] {
        if (!icon || !interface || !toTarget) return;
        const Vec2 end = Place(*interface, toTarget->position());
        Turn(*icon, from, end);
        tweenCache[flight].ChangeEndValue({end.x, end.y, 0, 0});
    });
    tween.OnComplete([this, icon, flight] {
        // Comes before the check of the icon, so that flying() also goes down if the icon was
        // destroyed on its way.
        tweenCache.erase(flight);
        if (!icon) return;
        icon->sceneObject().SetActive(false);
        recycle.push_back(icon);
    });
}

// With an offset of (-0.5, -0.5) and a size of 1920 x 1080, the viewport point (0.75, 0.5) becomes
// (480, 0).
Vec2 EXPGetEffect::Place(const Camera& camera, const Vec3& world) const {
    return (camera.WorldToViewport(world).xy() + posOffset) * RectTransform::Of(sceneObject()).size();
}
RectTransform& EXPGetEffect::TakeIcon() {
    // Icons destroyed while idle are dropped here.
    while (!recycle.empty()) {
        const Ref<RectTransform> idle = recycle.front();
        recycle.pop_front();
        if (idle) return *idle;
    }
    return RectTransform::Of(Instantiate(effectPrefab->sceneObject(), {.parent = &transform()}));
}
// Straight up is 90 degrees, so the default offset of 90 gives a rotation of 180.
void EXPGetEffect::Turn(RectTransform& icon, const Vec2& from, const Vec2& to) const {
    const float angle = std::atan2(to.y - from.y, to.x - from.x) * kRadToDeg + angleOffset;
    icon.SetLocalEulerAngles({0, 0, angle});
}

// The tweens' callbacks use this object, so they must not outlive it.
void EXPGetEffect::OnDestroy() {
    for (auto& [flight, tween] : std::exchange(tweenCache, {})) tween.Kill();
}

}  // namespace client
