// Finds the post-processing settings for an image, by blending profiles.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/render/rig/CameraPostProcessing.h"

namespace engine {
namespace {

// The enabled volumes in the order in which they were enabled, which decides between equal
// priorities.
std::vector<PostProcessVolume*> volumes;

// Booleans can't be blended: they change as soon as a profile overrides them, however small its share is.
void Lay(PostParameter<bool>& below, const PostParameter<bool>& above, float) {
    below.value = above.value;
}
void Lay(PostParameter<Vec2>& below, const PostParameter<Vec2>& above, float share) {
    below.value = below.value + (above.value - below.value) * share;
}
// The overloads above win for booleans and `Vec2`, so this one serves the numbers and colours.
template <class T>
void Lay(PostParameter<T>& below, const PostParameter<T>& above, float share) {
    below.value = Lerp(below.value, above.value, share);
}

// Goes through the described members, so a new setting takes part as soon as its
// BOOST_DESCRIBE_STRUCT names it.
template <class Settings>
void LayAll(Settings& below, const std::optional<Settings>& above, float share) {
    if (!above) return;
    boost::mp11::mp_for_each<boost::describe::describe_members<Settings, boost::describe::mod_public>>(
        [&](auto member) {
            if ((*above.*member.pointer).overrideState) Lay(below.*member.pointer, *above.*member.pointer, share);
        });
}

}  // namespace

void PostProcessSettings::Lay(const PostProcessProfile& profile, float share) {
    // Has to return here, since even a share of 0 would switch the booleans. Weights above 1 are
    // cut below, so that no value overshoots the profile's.
    if (share <= 0) return;
    share = std::min(share, 1.0f);
    LayAll(bloom, profile.bloom, share);
    LayAll(depthOfField, profile.depthOfField, share);
    LayAll(vignette, profile.vignette, share);
}

const std::vector<PostProcessVolume*>& PostProcessVolume::all() {
    return volumes;
}
void PostProcessVolume::OnEnable() {
    volumes.push_back(this);
}
void PostProcessVolume::OnDisable() {
    std::erase(volumes, this);
}

float PostProcessVolume::ShareAt(const Vec3& place) const {
    if (isGlobal) return weight;
    float nearest = kInfinity;
    for (const Collider* collider : sceneObject().GetComponents<Collider>())
        nearest = std::min(nearest, collider->Distance(place));
    // With a weight of 0.8 and a blend distance of 4, a place 1 metre outside gets 0.8 * 0.75 =
    // 0.6. Without a collider the distance stays infinite and the share is 0.
    return nearest <= 0 ? weight : blendDistance > 0 ? weight * Clamp01(1 - nearest / blendDistance) : 0;
}

// Each profile is laid over the result so far: an intensity of 0.4 under a profile with 1 at a
// share of 0.5 becomes 0.7. What is laid last therefore prevails.
PostProcessSettings PostProcessLayer::Settings() const {
    PostProcessSettings settings;
    if (globalProfile) settings.Lay(*globalProfile, 1);
    const Vec3 place = (volumeTrigger ? *volumeTrigger : transform()).position();
    std::vector<const PostProcessVolume*> counting;
    for (const PostProcessVolume* volume : volumes)
        if (volume->profile && volumeLayer >> volume->sceneObject().layer() & 1) counting.push_back(volume);
    // Ascending, so the highest priority is laid last. The stable sort keeps the order of enabling
    // among equals.
    std::stable_sort(counting.begin(), counting.end(), [](auto* a, auto* b) { return a->priority < b->priority; });
    for (const PostProcessVolume* volume : counting) settings.Lay(*volume->profile, volume->ShareAt(place));
    // Without a brain above the layer, no virtual camera has a share.
    const CameraBrain* brain = sceneObject().GetComponentInParent<CameraBrain>();
    for (const VirtualCamera* camera : CameraRig::cameras())
        if (const float share = brain ? brain->ShareOf(*camera) : 0; share > 0)
            for (const CameraPostProcessing* each : camera->sceneObject().GetComponents<CameraPostProcessing>())
                if (each->activeAndEnabled() && each->profile) settings.Lay(*each->profile, share);
    return settings;
}

// Asks for the settings even while the layer is disabled, so it comes back once a profile has
// something to draw. A disabled layer costs no pass.
void ActiveVolumeDetector::LateUpdate() {
    if (auto* layer = sceneObject().GetComponent<PostProcessLayer>())
        layer->SetEnabled((enablePostProcessLayer || wantedBy > 0) && layer->Settings().draws());
}

}  // namespace engine
