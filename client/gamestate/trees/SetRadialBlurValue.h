// Plays a radial blur on the map's camera.
#pragma once

#include "client/scene/camera/CameraPictureEffects.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/tween/Ease.h"

namespace client {

class SetRadialBlurValue : public Task {
public:
    float strengthStart = 0, strengthMid = 0.1f, strengthEnd = 0;
    Ease strengthStartEase = Ease::OutQuad, strengthEndEase = Ease::OutQuad;
    float strengthStartDuration = 1, strengthMidDuration = 1, strengthEndDuration = 1;  // seconds
    int samples = 10, quality = 1;
    Vec2 center{0.5f, 0.5f};
    float sharpness = 40, darkness = 35;
    bool enableVignette = true;
    bool completeRestoreFog = false;  // when the tree ends, stops the blur and restores its settings

    void Begin() override;
    void TreeEnd() override;

    BOOST_DESCRIBE_CLASS(SetRadialBlurValue, (Task),
                         (strengthStart, strengthMid, strengthEnd, strengthStartEase, strengthEndEase,
                          strengthStartDuration, strengthMidDuration, strengthEndDuration, samples, quality, center,
                          sharpness, darkness, enableVignette, completeRestoreFog),
                         (), ())

private:
    Ref<RadialBlurEffect> m_RadialBlur;
    RadialBlurClaim look_;
    Ref<RadialBlurAnimation> animation_;
    int start_ = 0;
};

}  // namespace client
