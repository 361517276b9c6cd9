// Icons that fly from where experience was gained to a place on the screen.
//
//     EXPGetEffect::NewEffect(boar.position(), false);        // only in `validScenes`, unless forced
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"

namespace client {

class EXPGetEffect : public Component {
public:
    Ref<RectTransform> effectPrefab, toTarget;
    float duration = 2;
    float angleOffset = 90;  // degrees; added to the direction of flight to get the icon's rotation
    // Added to the start and the end of an icon's flight, as a share of the screen's size.
    Vec2 posOffset;
    std::vector<std::string> validScenes;

    static EXPGetEffect* Instance();
    static void NewEffect(const Vec3& fromPosition, bool force);
    void UpdateScenes();
    size_t flying() const { return tweenCache.size(); }

    void Awake() override { UpdateScenes(); }
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(EXPGetEffect, (Component),
                         (effectPrefab, toTarget, duration, angleOffset, posOffset, validScenes, NewEffect,
                          UpdateScenes),
                         (), ())

private:
    Vec2 Place(const Camera& camera, const Vec3& world) const;
    RectTransform& TakeIcon();
    void Fly(const Vec3& fromPosition, const Camera& map, const Ref<Camera>& interface);
    void Turn(RectTransform& icon, const Vec2& from, const Vec2& to) const;

    std::set<std::string> validScenesCache;
    std::deque<Ref<RectTransform>> recycle;  // idle icons; the front one has been idle longest
    std::map<int, Tween> tweenCache;
    int lastFlight_ = 0;
    static inline Ref<EXPGetEffect> instance_;
};

}  // namespace client
