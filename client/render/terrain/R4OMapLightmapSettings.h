// Alternative sets of lightmaps for a map, such as day and night, which can be switched while the game runs.
//
//     R4OMapSettings::Instance()->ApplyLightmapData(1);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Lightmaps.h"

namespace client {

class R4OLightmapDataScriptableObject : public Asset {
public:
    struct R4OLightmapData {
        Strong<Texture> lightmapColor, lightmapDir, shadowMask;
        BOOST_DESCRIBE_CLASS(R4OLightmapData, (), (lightmapColor, lightmapDir, shadowMask), (), ())
    };
    std::vector<R4OLightmapData> m_R4OLightmapData;
    bool overrideLightmapData = true;
    LightmapMode m_LightmapsMode = LightmapMode::NonDirectional;  // the mode that the lightmaps were baked for
    bool overrideLightmapMode = false;

    // Replaces the scene's lightmaps. A scene that was baked without directions stays non-directional.
    void Apply(const Scene& scene, LightmapMode currentSceneLightmapMode) const;
    void SaveCurrentSceneLightmapData();

    BOOST_DESCRIBE_CLASS(R4OLightmapDataScriptableObject, (Asset),
                         (m_R4OLightmapData, overrideLightmapData, m_LightmapsMode, overrideLightmapMode), (), ())
};

class R4OMapLightmapSettings : public Component {
public:
    std::vector<Strong<R4OLightmapDataScriptableObject>> m_LightmapDataScriptableObjects;

    // Switches to another set of lightmaps. An index beyond the last set selects the last one.
    void ApplyLightmapData(int index);
    void Awake() override { SaveDefaultLightmapSettings(); }
    void SaveDefaultLightmapSettings();

    BOOST_DESCRIBE_CLASS(R4OMapLightmapSettings, (Component), (m_LightmapDataScriptableObjects), (), ())

private:
    int m_CurrentLightmapDataIndex = 0;  // 0: the lightmaps that the scene was loaded with
    std::optional<LightmapMode> m_CurrentSceneLightmapsMode;
};

// Makes all renderers below it ignore the lightmaps.
class R4ORemoveLightmapBehavior : public Component {
public:
    void RemoveLightmap();
    BOOST_DESCRIBE_CLASS(R4ORemoveLightmapBehavior, (Component), (RemoveLightmap), (), ())
};

}  // namespace client
