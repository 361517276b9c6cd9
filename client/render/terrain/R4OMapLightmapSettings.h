// Sets of light that was computed beforehand, day and night, between which a map changes while one plays.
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
    LightmapMode m_LightmapsMode = LightmapMode::NonDirectional;  // that it was made for
    bool overrideLightmapMode = false;

    // In place of the scene's own. One that came without directions can't take them.
    void Apply(const Scene& scene, LightmapMode currentSceneLightmapMode) const;
    void SaveCurrentSceneLightmapData();

    BOOST_DESCRIBE_CLASS(R4OLightmapDataScriptableObject, (Asset),
                         (m_R4OLightmapData, overrideLightmapData, m_LightmapsMode, overrideLightmapMode), (), ())
};

class R4OMapLightmapSettings : public Component {
public:
    std::vector<Strong<R4OLightmapDataScriptableObject>> m_LightmapDataScriptableObjects;

    // The last for a number beyond them.
    void ApplyLightmapData(int index);
    void Awake() override { SaveDefaultLightmapSettings(); }
    void SaveDefaultLightmapSettings();

    BOOST_DESCRIBE_CLASS(R4OMapLightmapSettings, (Component), (m_LightmapDataScriptableObjects), (), ())

private:
    int m_CurrentLightmapDataIndex = 0;  // what the scene came with
    std::optional<LightmapMode> m_CurrentSceneLightmapsMode;
};

// What lies below it keeps the light of the day.
class R4ORemoveLightmapBehavior : public Component {
public:
    void RemoveLightmap();
    BOOST_DESCRIBE_CLASS(R4ORemoveLightmapBehavior, (Component), (RemoveLightmap), (), ())
};

}  // namespace client
