// Settings for the finished picture: focus, glow and darkened edges. They come from volumes with profiles, blended by a
// layer on the camera.
//
//     camera.sceneObject().AddComponent<PostProcessLayer>().globalProfile = profile;
//     profile->vignette.emplace().enabled.value = true;             // may change at any time
//     cave.AddComponent<PostProcessVolume>().profile = darkness;    // and a collider says where it begins
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Transform.h"
#include "engine/render/image/EffectMaterial.h"
#include "engine/render/image/ImageEffect.h"

namespace engine {

template <class T>
struct PostParameter {
    T value{};
    bool overrideState = true;
    bool operator==(const PostParameter&) const = default;
    BOOST_DESCRIBE_CLASS(PostParameter, (), (value, overrideState), (), ())
};

// What is brighter than the threshold shines over its edges. Diffusion says how far: each 1 doubles it. The ratio
// stretches the glow, upright below 0 and level above.
struct BloomSettings {
    PostParameter<bool> enabled{false};
    PostParameter<float> intensity{0}, threshold{1}, softKnee{0.5f}, clamp{65472}, diffusion{7}, anamorphicRatio{0};
    PostParameter<Color> color{Color::white};
};
BOOST_DESCRIBE_STRUCT(BloomSettings, (),
                      (enabled, intensity, threshold, softKnee, clamp, diffusion, anamorphicRatio, color))

// As a photographer's lens: metres, f-number, millimetres.
struct DepthOfFieldSettings {
    PostParameter<bool> enabled{false};
    PostParameter<float> focusDistance{10}, aperture{5.6f}, focalLength{50};
    bool operator==(const DepthOfFieldSettings&) const = default;
};
BOOST_DESCRIBE_STRUCT(DepthOfFieldSettings, (), (enabled, focusDistance, aperture, focalLength))

struct VignetteSettings {
    PostParameter<bool> enabled{false};
    PostParameter<Vec2> center{{0.5f, 0.5f}};
    PostParameter<float> intensity{0};
    PostParameter<Color> color{Color::black};
    bool operator==(const VignetteSettings&) const = default;
};
BOOST_DESCRIBE_STRUCT(VignetteSettings, (), (enabled, center, intensity, color))

class PostProcessProfile : public Asset {
public:
    std::optional<BloomSettings> bloom;
    std::optional<DepthOfFieldSettings> depthOfField;
    std::optional<VignetteSettings> vignette;
    BOOST_DESCRIBE_CLASS(PostProcessProfile, (Asset), (bloom, depthOfField, vignette), (), ())
};

// All that applies to one picture.
struct PostProcessSettings {
    BloomSettings bloom;
    DepthOfFieldSettings depthOfField;
    VignetteSettings vignette;

    // What the profile overrides, at this share.
    void Lay(const PostProcessProfile& profile, float share);
    bool focuses() const { return depthOfField.enabled.value; }
    bool glows() const { return bloom.enabled.value && bloom.intensity.value > 0; }
    bool darkens() const { return vignette.enabled.value && vignette.intensity.value > 0; }
    bool draws() const { return focuses() || glows() || darkens(); }
};

// Counts everywhere, or inside the colliders of its object and fading out as far around them as it blends.
class PostProcessVolume : public Component {
public:
    Strong<PostProcessProfile> profile;
    bool isGlobal = false;
    float priority = 0, weight = 1, blendDistance = 0;

    float ShareAt(const Vec3& place) const;
    static const std::vector<PostProcessVolume*>& all();  // those that are on

    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(PostProcessVolume, (Component), (profile, isGlobal, priority, weight, blendDistance), (), ())
};

class PostProcessLayer : public ImageEffect {
public:
    Ref<Transform> volumeTrigger;  // whose place decides which volumes count; none: the camera's own
    int volumeLayer = -1;          // the layers of volumes that count
    Strong<PostProcessProfile> globalProfile;
    static inline bool isGameRunning = false;
    // May make the picture smaller in which the glow is worked out.
    static inline std::function<void(int& width, int& height)> bloomSize;

    // The global profile, the volumes by priority, then the profiles of the virtual cameras that are shown.
    PostProcessSettings Settings() const;
    void MarkSettingsChanged() { ++settingsChanges; }  // they are read anew for each picture anyway
    int settingsChanges = 0;

    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    bool readsDepth() const override { return Settings().focuses(); }
    BOOST_DESCRIBE_CLASS(PostProcessLayer, (ImageEffect), (volumeTrigger, volumeLayer, globalProfile), (), ())

private:
    void Focus(RenderTexture& source, RenderTexture& target, const DepthOfFieldSettings& settings);
    Strong<RenderTexture> Glow(RenderTexture& source, const BloomSettings& settings);
    void Finish(RenderTexture& source, RenderTexture& target, const PostProcessSettings& settings);
    Material& Prepared();

    EffectMaterial material_;
};

// Beside a layer: switches it off while nothing would change the picture.
class ActiveVolumeDetector : public Component {
public:
    bool enablePostProcessLayer = true;
    int wantedBy = 0;  // effects that need it while they play, whatever the switch says
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(ActiveVolumeDetector, (Component), (enablePostProcessLayer), (), ())
};

}  // namespace engine
