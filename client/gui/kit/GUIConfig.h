// What all windows share: prepared tweens, materials by name, the grey look. It comes with the game's own content and
// stays for the rest of the run.
#pragma once

#include "client/common/components/DOTweenBuilder.h"
#include "client/ui/text/TextStyleRule.h"
#include "engine/render/Material.h"

namespace client {

class GUIConfig : public Component {
public:
    std::vector<std::string> QualityColorFMT, QualitySpriteAnimationName;  // by quality
    std::vector<DOTweenInfo> mDOTweenInfo;
    Strong<Material> uiGrayMat;
    std::vector<Strong<Material>> UIMaterials;
    Strong<TextStyleRuleGroupGlobalSetting> m_TextStyleRuleGroupGlobalSetting;

    static GUIConfig* Instance() { return instance_.get(); }
    // None for an unknown name; of two alike the first.
    const DOTweenInfo* GetDOTweenInfo(const std::string& id) const;
    Material* GetMaterial(const std::string& name) const;
    // Empty without a configuration. Throws OutOfRange for a quality that it lacks.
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
