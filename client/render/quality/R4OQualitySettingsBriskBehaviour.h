// Chooses the quality tier: by its number, as the options do, and from a scene's own tiers where it has some.
//
//     R4OQualitySettingsBriskBehaviour::instance()->SetQualitySetting(2);          // applied once, in the next frame
//     R4OQualitySettingsBriskBehaviour::instance()->SetCurrentSceneQualitySetting("castle");
//
// The client's own comes with its content and stays. A map may bring one, too: it decides until the map has gone, and
// what the player chooses meanwhile counts for all of them.
#pragma once

#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Component.h"

namespace client {

class R4OQualitySettingsBriskBehaviour : public Component {
public:
    Strong<R4OQualitySettingsAsset> m_GlobalQualityAsset;
    std::vector<Strong<R4OQualitySettingsAsset>> m_SceneQualityAssets;  // by their names

    // The last that came, of those that are still there.
    static R4OQualitySettingsBriskBehaviour* instance();
    // What a phone may go without as it gets hot, from the last that says so.
    static const std::vector<R4OTemperatureSettings>& temperaturePresets();

    int currentQualityIndex() const { return m_CurrentQualityIndex; }
    // The highest for one that is higher than all.
    void SetQualitySetting(int index);
    // An empty or unknown name brings back the tiers for all scenes.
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

    static inline std::vector<Ref<R4OQualitySettingsBriskBehaviour>> s_Instances;  // in the order in which they came
    Strong<R4OQualitySettingsAsset> m_CurrentSceneQualityAssets;
    int m_CurrentQualityIndex = 0;
    bool m_HasInitialized = false;
    static inline bool m_Dirty = false;  // a tier waits to be applied
};

}  // namespace client
