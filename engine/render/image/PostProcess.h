// Settings for the finished picture that come from volumes with profiles, blended by a layer on the camera. The game
// sets, reads and animates them; they draw nothing yet.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Transform.h"
#include "engine/math/Color.h"

namespace engine {

template <class T>
struct PostParameter {
    T value{};
    bool overrideState = true;
    BOOST_DESCRIBE_CLASS(PostParameter, (), (value, overrideState), (), ())
};

struct BloomSettings {
    PostParameter<bool> enabled{false};
    PostParameter<float> intensity{0}, threshold{1}, softKnee{0.5f}, clamp{65472}, diffusion{7}, anamorphicRatio{0};
    PostParameter<Color> color{Color::white};
};
BOOST_DESCRIBE_STRUCT(BloomSettings, (),
                      (enabled, intensity, threshold, softKnee, clamp, diffusion, anamorphicRatio, color))

struct DepthOfFieldSettings {
    PostParameter<bool> enabled{false};
    PostParameter<float> focusDistance{10}, aperture{5.6f}, focalLength{50};
};
BOOST_DESCRIBE_STRUCT(DepthOfFieldSettings, (), (enabled, focusDistance, aperture, focalLength))

struct VignetteSettings {
    PostParameter<bool> enabled{false};
    PostParameter<Vec2> center{{0.5f, 0.5f}};
    PostParameter<float> intensity{0};
    PostParameter<Color> color{Color::black};
};
BOOST_DESCRIBE_STRUCT(VignetteSettings, (), (enabled, center, intensity, color))

class PostProcessProfile : public Asset {
public:
    std::optional<BloomSettings> bloom;
    std::optional<DepthOfFieldSettings> depthOfField;
    std::optional<VignetteSettings> vignette;
    BOOST_DESCRIBE_CLASS(PostProcessProfile, (Asset), (bloom, depthOfField, vignette), (), ())
};

class PostProcessVolume : public Component {
public:
    Strong<PostProcessProfile> profile;
    bool isGlobal = false;
    float priority = 0, weight = 1, blendDistance = 0;
    BOOST_DESCRIBE_CLASS(PostProcessVolume, (Component), (profile, isGlobal, priority, weight, blendDistance), (), ())
};

class PostProcessLayer : public Component {
public:
    Ref<Transform> volumeTrigger;  // whose place decides which volumes count
    int volumeLayer = 0;
    Strong<PostProcessProfile> globalProfile;
    static inline bool isGameRunning = false;

    void MarkSettingsChanged() { ++settingsChanges; }
    int settingsChanges = 0;
    BOOST_DESCRIBE_CLASS(PostProcessLayer, (Component), (volumeTrigger, volumeLayer, globalProfile), (), ())
};

}  // namespace engine
