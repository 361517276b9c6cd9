// Effects that shake the camera, or only its viewport.
#pragma once

#include "client/common/IPooledAssetSpawnPoolEventListener.h"
#include "client/effects/addons/EM_Motion.h"
#include "engine/render/Camera.h"
#include "engine/tween/Tween.h"

namespace client {

// Shakes the camera's viewport. Starts whenever it is enabled; an instance that is enabled in its template also starts
// each time the effect is taken from its pool.
class EM_ShakeCamera : public EM_MotionBehaviour, public IPooledAssetSpawnPoolEventListener {
public:
    // delay in seconds, duration in seconds, and strength in thousandths of the screen
    float StartTime = 1, shakeTime = 1, shakeRange = 5;
    bool shakeOnce = true;
    Ref<Camera> targetCamera;
    void Awake() override;
    void OnCreateFromSpawnPool(PooledAsset&) override { SetEnabled(isOnInTemplate_); }
    void OnEnable() override;
    void OnDisable() override { End(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(EM_ShakeCamera, (EM_MotionBehaviour),
                         (StartTime, shakeTime, shakeRange, shakeOnce, targetCamera), (), ())

private:
    void End();
    float time = 0, _time = 0;
    bool end = false, isOnInTemplate_ = false;
};

// Shakes the camera's transform.
class EM_ShakeCameraDOTween : public EM_MotionBehaviour {
public:
    enum class ShakeMode { Position = 0, Rotation = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(ShakeMode, Position, Rotation)
    Ref<Camera> targetCamera;
    float duration = 1, strength = 3, randomness = 90, delay = 0;
    int vibrato = 10;
    bool fadeOut = true;
    ShakeMode shakeMode = ShakeMode::Position;
    void OnEnable() override;
    void OnDisable() override { std::exchange(m_Tweener, {}).Kill(true); }
    BOOST_DESCRIBE_CLASS(EM_ShakeCameraDOTween, (EM_MotionBehaviour),
                         (targetCamera, duration, strength, randomness, delay, vibrato, fadeOut, shakeMode), (), ())

private:
    Tween m_Tweener;
};

}  // namespace client
