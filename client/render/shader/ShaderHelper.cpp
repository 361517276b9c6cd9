#include "client/render/shader/ShaderHelper.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {
namespace {

using Helper = ShaderHelper;
constexpr std::pair<int*, const char*> properties[] = {
    {&Helper::propID_MainTex, "_MainTex"},
    {&Helper::propID_Flash, "_Flash"},
    {&Helper::propID_ZTest, "_ZTest"},
    {&Helper::propID_Alpha, "_Alpha"},
    {&Helper::propID_DissolvePercent, "_DissolvePercent"},
    {&Helper::propID_Intensity, "_Intensity"},
    {&Helper::propID_MaskClip, "_MaskClip"},
    {&Helper::propID_NoiseTex, "_NoiseTex"},
    {&Helper::propID_EdgeColor, "_EdgeColor"},
    {&Helper::propID_EdgeWidth, "_EdgeWidth"},
    {&Helper::propID_TintColor, "_TintColor"},
    {&Helper::propID_RimWidth, "_RimWidth"},
    {&Helper::propID_RimColor, "_RimColor"},
    {&Helper::propID_RimPower, "_RimPower"},
    {&Helper::propID_Color, "_Color"},
    {&Helper::propID_MIDValue, "_MIDValue"},
    {&Helper::propID_RotPara, "_RotPara"},
    {&Helper::propID_gridAlpha, "_gridAlpha"},
    {&Helper::propID_Gary, "_Gray"},
    {&Helper::propID_Frames, "_Frames"},
    {&Helper::propID_FramesLayer2, "_FramesLayer2"},
    {&Helper::propID_TailVector, "_TailVector"},
    {&Helper::propID_GradientTexture, "_GradientTex"},
};

}  // namespace

void ShaderHelper::Initialize(ShaderLoader& loader) {
    for (auto [id, name] : properties) *id = PropertyId(name);
    Shader::EnableKeyword("SHADER_RELEASE");
    Shader::globals().SetInt("_Shader_Release_Mode", 1);
    m_Loader = &loader;
    globalShaderMaximumQuality = std::max(0, int(loader.m_ShaderQuality.size()) - 1);
    SetSceneShaderDetialLevel(globalShaderMinimumQuality);
    EnableHighEffectModel(IsHighEffect);
    Shader::DisableKeyword(_AlaphGridKeyword);
}

void ShaderHelper::SetSceneShaderDetialLevel(int level) {
    globalShaderMinimumQuality = level;
    ApplyQuality();
}
bool ShaderHelper::EnableHighEffectModel(bool highEffect) {
    looksClosely_ = highEffect;
    ApplyQuality();
    return IsHighEffect;
}
void ShaderHelper::ApplyQuality() {
    SetQuality(looksClosely_ ? globalShaderMaximumQuality : globalShaderMinimumQuality);
}

void ShaderHelper::SetQuality(int index) {
    if (!m_Loader || m_Loader->m_ShaderQuality.empty()) return;
    currentQualityKeywordIndex = Clamp(index, 0, globalShaderMaximumQuality);
    if (currentQualityKeywordIndex != index)
        LogWarning("there is no shader detail level {}, level {} takes its place", index, currentQualityKeywordIndex);
    for (const std::string& keyword : CurrentQuality()->disableKeyword) Shader::DisableKeyword(keyword);
    for (const std::string& keyword : CurrentQuality()->enableKeyword) Shader::EnableKeyword(keyword);
}

const ShaderLoader::ShaderQuality* ShaderHelper::CurrentQuality() {
    if (!m_Loader || size_t(currentQualityKeywordIndex) >= m_Loader->m_ShaderQuality.size()) return nullptr;
    return &m_Loader->m_ShaderQuality[size_t(currentQualityKeywordIndex)];
}
bool ShaderHelper::GetEnabledKeywordOfCurrentQuality(const std::string& keyword) {
    return CurrentQuality() && Contains(CurrentQuality()->enableKeyword, keyword);
}
bool ShaderHelper::GetDisabledKeywordOfCurrentQuality(const std::string& keyword) {
    return CurrentQuality() && Contains(CurrentQuality()->disableKeyword, keyword);
}

}  // namespace client
