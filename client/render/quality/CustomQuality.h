// The engine's quality settings in the client's own numbering, and the number of skinning bones for each engine quality
// level.
//
//     CustomQuality::SetTextureQuality(3);                        // full resolution
//     QualitySettingsDefault::Instance().SetUIActorQuality();     // while a creature is shown in close-up
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/render/Quality.h"

namespace client {

class CustomQuality {
public:
    static int totalQuality() { return Quality::level(); }
    static void SetTotalQuality(int level) { Quality::SetLevel(level); }
    static int vSyncCount() { return Quality::current().vSyncCount; }
    static void SetVSyncCount(int count) { Quality::current().vSyncCount = count; }
    static int textureQuality() { return 3 - Quality::current().textureLimit; }  // 3: full resolution, 0: an eighth
    static void SetTextureQuality(int quality) { Quality::current().textureLimit = 3 - quality; }
    static int skinWeights();  // 0, 1, 2: one, two or four bones for each vertex
    static void SetSkinWeights(int weights);
    static bool anisotropicFiltering() { return Quality::current().anisotropicFiltering; }
    static void SetAnisotropicFiltering(bool on) { Quality::current().anisotropicFiltering = on; }
    static bool antiAliasing() { return Quality::current().antiAliasing == 2; }
    static void SetAntiAliasing(bool on) { Quality::current().antiAliasing = on ? 2 : 0; }
    static void SetResolution(int scaleWidth, int scaleHeight);
    static void GetQualitySettingsProperty(std::string& text);  // appends a line for each setting
    static void PrintQualitySettingsProperty();
};

class QualitySettingsDefault : public Singleton<QualitySettingsDefault> {
public:
    struct QualitySettingsDefaultData {
        int skinWeights = 4;  // bones for each vertex; 255: unlimited
        BOOST_DESCRIBE_CLASS(QualitySettingsDefaultData, (), (skinWeights), (), ())
    };
    std::vector<QualitySettingsDefaultData> qualitySettingsDefaultData;  // one entry for each quality level

    static void CreateFromText(std::string_view jsonContent);
    void SetUIActorQuality() { large_.Set(Quality::current().skinWeights, SkinQuality::Bone4); }
    void Restore() { large_.End(); }
    BOOST_DESCRIBE_CLASS(QualitySettingsDefault, (), (qualitySettingsDefaultData), (), ())

private:
    Claim<SkinQuality> large_;
};

}  // namespace client
