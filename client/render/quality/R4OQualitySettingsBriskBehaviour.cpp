/*
 * Keeps a list of the living instances, lets the latest one decide, and turns a tier number into a
 * pointer that R4OQualityGlobalSettings hands to the rest of the client. Choosing only marks the
 * tier as dirty; the next Update of an instance applies it. The number and the scene's name are
 * also written to the other instances, so that each can take over when the one in charge is
 * destroyed. Temperature presets take a separate path and are applied at once.
 */
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"

#include "client/render/quality/GlobalGraphicQualitySettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/quality/R4OQualitySettings.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerGlobalSettings.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/image/PostProcess.h"

namespace client {
namespace {

using Assets = R4OQualitySettingsAsset;

// Returns a function that limits the size of one kind of render texture by the global quality settings.
std::function<void(int&, int&)> Cap(bool Assets::* isOn, int Assets::* size) {
    // The asset is looked up at each call instead of being captured, so the function follows
    // whichever instance is in charge. Without an instance or an asset the size stays as it is.
    return [isOn, size](int& width, int& height) {
        const auto* owner = R4OQualitySettingsBriskBehaviour::instance();
        const Assets* asset = owner ? owner->globalQualitySettings() : nullptr;
        if (asset && asset->*isOn) Assets::GetRendererTextureSize(width, height, asset->*size);
    };
}

}  // namespace

void R4OQualitySettingsAsset::GetRendererTextureSize(int& width, int& height, int size) {
    size = std::max(1, size);
    // Past this check `width` is greater than `size`, which is at least 1, so the division below
    // cannot be by zero.
    if (size >= width) return;
    // With a limit of 512, 1920 x 1080 becomes 512 x 288. A very wide texture keeps a height of at
    // least 1.
    height = std::max(1, int(float(height) / float(width) * float(size)));
    width = size;
}

// ---- the instances, and which one is in charge

R4OQualitySettingsBriskBehaviour* R4OQualitySettingsBriskBehaviour::instance() {
    RemoveDead(s_Instances);
    return s_Instances.empty() ? nullptr : s_Instances.back().get();
}

void R4OQualitySettingsBriskBehaviour::Awake() {
    // The very first instance is accepted even without tiers. A later one without tiers never
    // enters the list, so it cannot take charge. The call of instance() also removes dead entries,
    // which makes front() below valid.
    if (instance() && !hasTiers())
        return LogError("{} brings no quality tiers: the earlier ones stay in use", Describe());
    s_Instances.emplace_back(this);
    const R4OQualitySettingsBriskBehaviour& first = *s_Instances.front();
    if (&first != this) {
        m_HasInitialized = first.m_HasInitialized;
        R4OQualityGlobalSettings::SetCurrentSetting(nullptr);           // the tier may belong to a map that is about to
                                                                        // be unloaded
        if (m_HasInitialized) SelectTier(first.m_CurrentQualityIndex);  // the previous map may have had fewer tiers
        return;
    }
    // Only an instance that finds the list empty gets here. The limits are stored without
    // notifying the listeners.
    if (!temperaturePresets().empty()) R4OQualityGlobalSettings::SetTemperatureSettings(temperaturePresets()[0], 0);
    using Sizes = GlobalGraphicQualitySettings;
    Sizes::blur.caculateRenderTextureSize = Cap(&Assets::m_BlurRenderTextureLD, &Assets::m_BlurRenderTextureLDSize);
    Sizes::water.caculateRenderTextureSize = Cap(&Assets::m_WaterRenderTextureLD, &Assets::m_WaterRenderTextureLDSize);
    Sizes::sunRay.caculateRenderTextureSize =
        Cap(&Assets::m_SunRayRenderTextureLD, &Assets::m_SunRayRenderTextureLDSize);
    PostProcessLayer::bloomSize = Cap(&Assets::m_BloomRenderTextureLD, &Assets::m_BloomRenderTextureLDSize);
}

void R4OQualitySettingsBriskBehaviour::OnDestroy() {
    // Has to be determined before the removal, since afterwards another instance is the last in
    // the list.
    const bool hasDecided = instance() == this;
    RemoveFirst(s_Instances, Ref<R4OQualitySettingsBriskBehaviour>(this));
    if (!hasDecided) return;
    R4OQualityGlobalSettings::SetCurrentSetting(nullptr);  // the current quality tier belongs to this component's asset
    // Drops a pending change that belonged to the tier just given up. SelectTier below sets the
    // flag again if another instance takes over; otherwise the default tier remains.
    m_Dirty = false;
    auto* next = instance();
    if (next && next->m_HasInitialized) next->SelectTier(next->m_CurrentQualityIndex);
}

R4OQualitySettingsAsset* R4OQualitySettingsBriskBehaviour::currentQualitySettings() const {
    return m_CurrentSceneQualityAssets ? m_CurrentSceneQualityAssets.get() : m_GlobalQualityAsset.get();
}

// ---- choosing a tier

void R4OQualitySettingsBriskBehaviour::SetQualitySetting(int index) {
    for (const auto& other : s_Instances)
        if (other && other.get() != this) {
            // The others keep the number as it was asked for, not clamped to this instance's
            // tiers. If 4 is chosen and this instance has three tiers, it uses 2, but one with
            // five tiers can still use 4 later.
            other->m_CurrentQualityIndex = index;
            other->m_HasInitialized = true;
        }
    // The index starts at 0, so the flag is needed to let a first choice of tier 0 through.
    if (std::exchange(m_HasInitialized, true) && index == m_CurrentQualityIndex) return;
    SelectTier(index);
}

void R4OQualitySettingsBriskBehaviour::SelectTier(int index) {
    R4OQualitySettingsAsset* asset = currentQualitySettings();
    // Returns before anything is changed, so the previous tier and index stay in use.
    if (!asset || asset->settings.empty()) return LogError("there are no quality tiers to choose from");
    std::vector<R4OQualitySettings>& tiers = asset->settings;
    if (index < 0) LogWarning("there is no quality tier {}", index);
    // With three tiers, 5 becomes 2 and -1 becomes 0; only the negative index is logged.
    m_CurrentQualityIndex = std::clamp(index, 0, int(tiers.size()) - 1);
    for (R4OQualitySettings& tier : tiers) tier.active = &tier == &tiers[size_t(m_CurrentQualityIndex)];
    if (auto* layers = R4OMapCameraDistanceLayerGlobalSettings::singleton())
        layers->globalFarClipPlane = asset->farClipPlane;
    // The pointer leads into the asset's vector, so the vector must not be resized while one of
    // its tiers is current.
    R4OQualityGlobalSettings::SetCurrentSetting(&tiers[size_t(m_CurrentQualityIndex)]);
    m_Dirty = true;
}

// Applies a newly chosen tier. Every enabled instance does this, because the instance in charge may be disabled.
void R4OQualitySettingsBriskBehaviour::Update() {
    // The flag is shared, so the first instance to update applies the tier and the others skip it.
    // It is cleared beforehand, so a tier chosen by a listener meanwhile is still applied later.
    if (std::exchange(m_Dirty, false)) R4OQualityGlobalSettings::ApplyCurrentSetting();
}

Strong<R4OQualitySettingsAsset> R4OQualitySettingsBriskBehaviour::FindSceneAsset(const std::string& name) const {
    auto isNamed = [&](const auto& each) { return each && each->name() == name; };
    auto found = std::find_if(m_SceneQualityAssets.begin(), m_SceneQualityAssets.end(), isNamed);
    return found == m_SceneQualityAssets.end() ? nullptr : *found;
}

void R4OQualitySettingsBriskBehaviour::SetCurrentSceneQualitySetting(const std::string& qualityName) {
    // The others only swap their asset. Calling SelectTier on them would replace the current tier
    // with one of theirs.
    for (const auto& other : s_Instances)
        if (other && other.get() != this) other->m_CurrentSceneQualityAssets = other->FindSceneAsset(qualityName);
    const Strong<R4OQualitySettingsAsset> before = m_CurrentSceneQualityAssets;
    if (before && before->name() == qualityName) return;
    m_CurrentSceneQualityAssets = qualityName.empty() ? nullptr : FindSceneAsset(qualityName);
    // The number is kept but looked up in the new set of tiers. If no scene set was in use and
    // none is asked for, nothing has changed and no tier is applied.
    if (before || !qualityName.empty()) SelectTier(m_CurrentQualityIndex);
}

// ---- limits for a hot device, whatever the quality tier allows

const std::vector<R4OTemperatureSettings>& R4OQualitySettingsBriskBehaviour::temperaturePresets() {
    static const std::vector<R4OTemperatureSettings> none;
    for (auto each = s_Instances.rbegin(); each != s_Instances.rend(); ++each)
        if (*each && (*each)->m_GlobalQualityAsset && !(*each)->m_GlobalQualityAsset->temperatureSettings.empty())
            return (*each)->m_GlobalQualityAsset->temperatureSettings;
    return none;
}

void R4OQualitySettingsBriskBehaviour::SetTemperatureSetting(int index) {
    const std::vector<R4OTemperatureSettings>& presets = temperaturePresets();
    // Unlike a tier number, a wrong preset number is not clamped: the limits in force stay.
    if (index < 0 || size_t(index) >= presets.size()) return LogWarning("there is no temperature preset {}", index);
    R4OQualityGlobalSettings::SetTemperatureSettings(presets[size_t(index)], index);
    R4OQualityGlobalSettings::ApplyTemperatureSettings();
}

}  // namespace client
