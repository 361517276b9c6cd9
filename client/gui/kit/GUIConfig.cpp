#include "client/gui/kit/GUIConfig.h"

#include "client/ui/controls/ImageEx.h"
#include "engine/core/Errors.h"

namespace client {

void GUIConfig::Awake() {
    instance_ = this;
    DOTweenBuilder::getSharedInfo = [](const std::string& id) {
        const GUIConfig* config = Instance();
        return config ? config->GetDOTweenInfo(id) : nullptr;
    };
    ImageEx::grayMaterial = [] { return Instance() ? Instance()->uiGrayMat.get() : nullptr; };
    if (m_TextStyleRuleGroupGlobalSetting) m_TextStyleRuleGroupGlobalSetting->Install();
    if (!transform().parent()) sceneObject().KeepAcrossScenes();
}

const DOTweenInfo* GUIConfig::GetDOTweenInfo(const std::string& id) const {
    for (const DOTweenInfo& each : mDOTweenInfo)
        if (each.name == id) return &each;
    return nullptr;
}

Material* GUIConfig::GetMaterial(const std::string& name) const {
    for (const Strong<Material>& each : UIMaterials)
        if (each && each->name() == name) return each.get();
    return nullptr;
}

std::string GUIConfig::GetQualitySpriteAnimation(int index) {
    const GUIConfig* config = Instance();
    if (!config) return "";
    const std::vector<std::string>& names = config->QualitySpriteAnimationName;
    if (index < 0 || index >= int(names.size()))
        throw OutOfRange(fmt::format("no sprite animation for quality {}", index));
    return names[size_t(index)];
}

}  // namespace client
