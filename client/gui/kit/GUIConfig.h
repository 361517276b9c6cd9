// Settings that all windows share: prepared tweens, materials by name, the grey material. They come with the game's own
// content and stay until the program ends.
#pragma once

#include "client/common/components/DOTweenBuilder.h"
#include "client/ui/text/TextStyleRule.h"
#include "engine/render/Material.h"

namespace client {

class GUIConfig : public Component {
public:
    // By item quality: text formats with the quality's colour, and names of sprite animations.
    std::vector<std::string> QualityColorFMT, QualitySpriteAnimationName;
    std::vector<DOTweenInfo> mDOTweenInfo;
    Strong<Material> uiGrayMat;
    std::vector<Strong<Material>> UIMaterials;
    Strong<TextStyleRuleGroupGlobalSetting> m_TextStyleRuleGroupGlobalSetting;

    static GUIConfig* Instance() { return instance_.get(); }
    // Return the first entry with this name, or null.
    const DOTweenInfo* GetDOTweenInfo(const std::string& id) const;
    Material* GetMaterial(const std::string& name) const;
    // Returns the name of the sprite animation for an item quality, or "" without a configuration. Throws OutOfRange
    // for an unknown quality.
    static std::string GetQualitySpriteAnimation(int index);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(GUIConfig, (Component),
                         (QualityColorFMT, QualitySpriteAnimationName, mDOTweenInfo, uiGrayMat, UIMaterials,
                          m_TextStyleRuleGroupGlobalSetting, GetQualitySpriteAnimation),
                         (), ())

private:
    static inline Ref<GUIConfig> instance_;
};

}  // namespace client
