// Post-processing settings: depth of field, bloom and vignette. They come from the profiles of volumes, which a layer
// on the camera blends.
//
//     camera.sceneObject().AddComponent<PostProcessLayer>().globalProfile = profile;
//     profile->vignette.emplace().enabled.value = true;             // may change at any time
//     cave.AddComponent<PostProcessVolume>().profile = darkness;    // applies inside the object's collider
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

// Areas that are brighter than the threshold glow beyond their edges. Each step of `diffusion` doubles the reach of the
// glow. A negative `anamorphicRatio` stretches the glow vertically, a positive one horizontally.
struct BloomSettings {
    PostParameter<bool> enabled{false};
    PostParameter<float> intensity{0}, threshold{1}, softKnee{0.5f}, clamp{65472}, diffusion{7}, anamorphicRatio{0};
    PostParameter<Color> color{Color::white};
};
BOOST_DESCRIBE_STRUCT(BloomSettings, (),
                      (enabled, intensity, threshold, softKnee, clamp, diffusion, anamorphicRatio, color))

// As with a photographic lens: distance in metres, aperture as f-number, focal length in millimetres.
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

// The settings for one image, blended from all profiles that apply.
struct PostProcessSettings {
    BloomSettings bloom;
    DepthOfFieldSettings depthOfField;
    VignetteSettings vignette;

    // Blends in the values that the profile overrides; `share` is between 0 and 1.
    void Lay(const PostProcessProfile& profile, float share);
    bool focuses() const { return depthOfField.enabled.value; }
    bool glows() const { return bloom.enabled.value && bloom.intensity.value > 0; }
    bool darkens() const { return vignette.enabled.value && vignette.intensity.value > 0; }
    bool draws() const { return focuses() || glows() || darkens(); }
};

// Applies its profile everywhere, or inside the colliders of its object. Outside of these, the profile fades out over
// `blendDistance` metres.
class PostProcessVolume : public Component {
public:
    Strong<PostProcessProfile> profile;
    bool isGlobal = false;
    float priority = 0, weight = 1, blendDistance = 0;

    float ShareAt(const Vec3& place) const;
    static const std::vector<PostProcessVolume*>& all();  // all enabled volumes

    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(PostProcessVolume, (Component), (profile, isGlobal, priority, weight, blendDistance), (), ())
};

class PostProcessLayer : public ImageEffect {
public:
    Ref<Transform> volumeTrigger;  // its position decides which volumes apply; null: the camera's own
    int volumeLayer = -1;          // bit mask of the layers whose volumes apply
    Strong<PostProcessProfile> globalProfile;
    // Called with the size of the image in which bloom is computed, and may reduce it.
    static inline std::function<void(int& width, int& height)> bloomSize;

    // Returns the blended settings: first the global profile, then the volumes by priority, then the profiles of the
    // virtual cameras that are shown.
    PostProcessSettings Settings() const;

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

// Disables the PostProcessLayer on the same object while it wouldn't change the image.
class ActiveVolumeDetector : public Component {
public:
    bool enablePostProcessLayer = true;
    int wantedBy = 0;  // number of playing effects that need the layer, even if `enablePostProcessLayer` is false
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(ActiveVolumeDetector, (Component), (enablePostProcessLayer), (), ())
};

}  // namespace engine
