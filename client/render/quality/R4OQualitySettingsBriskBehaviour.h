// Chooses the quality tier by its number, as set in the game's options. A scene may have tiers of its own.
//
//     R4OQualitySettingsBriskBehaviour::instance()->SetQualitySetting(2);          // applied in the next frame
//     R4OQualitySettingsBriskBehaviour::instance()->SetCurrentSceneQualitySetting("castle");
//
// One instance comes with the client's preloaded content and stays. A map may bring another, which is in charge until
// the map is unloaded. The player's choice is passed on to all instances.
#pragma once

#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Component.h"

namespace client {

class R4OQualitySettingsBriskBehaviour : public Component {
public:
    Strong<R4OQualitySettingsAsset> m_GlobalQualityAsset;
    std::vector<Strong<R4OQualitySettingsAsset>> m_SceneQualityAssets;  // tiers for single scenes, found by name

    // Returns the instance in charge: the latest one that still exists.
    static R4OQualitySettingsBriskBehaviour* instance();
    // Returns the limits for a hot device, from the latest instance that has any.
    static const std::vector<R4OTemperatureSettings>& temperaturePresets();

    int currentQualityIndex() const { return m_CurrentQualityIndex; }
    // Chooses a quality tier by its index. An index beyond the last tier selects the highest one.
    void SetQualitySetting(int index);
    // Switches to the quality tiers that were made for a single scene, by their name. An empty or unknown name switches
    // back to the common tiers.
    void SetCurrentSceneQualitySetting(const std::string& qualityName);
    void SetTemperatureSetting(int index);

    R4OQualitySettingsAsset* currentQualitySettings() const;
    R4OQualitySettingsAsset* globalQualitySettings() const { return m_GlobalQualityAsset.get(); }
    bool hasTiers() const { return m_GlobalQualityAsset && !m_GlobalQualityAsset->settings.empty(); }

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(R4OQualitySettingsBriskBehaviour, (Component), (m_GlobalQualityAsset, m_SceneQualityAssets),
                         (), ())

private:
    void SelectTier(int index);
    Strong<R4OQualitySettingsAsset> FindSceneAsset(const std::string& name) const;

    static inline std::vector<Ref<R4OQualitySettingsBriskBehaviour>> s_Instances;  // in order of creation
    Strong<R4OQualitySettingsAsset> m_CurrentSceneQualityAssets;
    int m_CurrentQualityIndex = 0;
    bool m_HasInitialized = false;
    static inline bool m_Dirty = false;  // a tier has been chosen and not applied yet
};

}  // namespace client
