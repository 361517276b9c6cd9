#include "client/ui/text/TextMeshHelpers.h"

#include "client/frame/config/AppDataModel.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"

namespace client {

// ---- TextMeshProLinkListener

void TextMeshProLinkListener::LinkClick(const Vec2& pos, const Camera* camera) {
    const int link = textComponent ? textComponent->FindIntersectingLink(pos, camera) : -1;
    if (link >= 0) onClick.Fire(arg1, std::string(textComponent->textInfo().linkInfo[size_t(link)].id));
}

void TextMeshProLinkListener::OnPointerClick(PointerEventData& event) {
    event.Use();
    const Canvas* canvas = Canvas::Above(transform());
    LinkClick(event.position, canvas ? canvas->camera() : nullptr);
}

// ---- TextMeshProOspreySpaceWrap

namespace {
struct WordsBelowEachOther : TextPreprocessorBase {
    std::string PreprocessText(const std::string& text) override { return ReplaceAll(text, " ", "\n"); }
} wordsBelowEachOther;
}  // namespace

void TextMeshProOspreySpaceWrap::Awake() {
    if (!AppDataModel::AppConfig_GetBool("enableTextMeshProOspreySpaceWrap", false)) return;
    if (!tmp) tmp = GetComponent<TextMeshGraphic>();
    if (!tmp) return;
    tmp->textPreprocessor = &wordsBelowEachOther;
    tmp->SetWordWrapping(false);
}
void TextMeshProOspreySpaceWrap::OnDestroy() {
    if (tmp && tmp->textPreprocessor == &wordsBelowEachOther) tmp->textPreprocessor = nullptr;
}

// ---- TMP_SettingsExtension

void TMP_SettingsExtension::InitTMP() {
    if (gameConfigAsset) GameConfigAsset::SetGlobalConfig(gameConfigAsset);
}
void TMP_SettingsExtension::GetSimpleHashCode() const {
    int32_t code = 0;
    for (char16_t unit : ToUtf16(hashcodeVal)) code = int32_t((uint32_t(code) << 5) + uint32_t(code)) ^ unit;
    LogError("值:{0},唯一码:{1}", hashcodeVal, code);
}

// ---- PSDFontAssetSettings

uint32_t PSDFontAssetSettings::CharRemappingGroup::GetChar(uint32_t input) const {
    for (const CharMapping& each : m_CharMappingArray)
        if (each.charInput == input) return each.charFontIndex;
    return input;
}
std::string PSDFontAssetSettings::CharRemappingGroup::keyString() const {
    std::string text;
    for (const CharMapping& each : m_CharMappingArray) AppendUtf8(text, each.charInput);
    return text;
}
std::string PSDFontAssetSettings::CharRemappingGroup::valueString() const {
    std::string text;
    for (const CharMapping& each : m_CharMappingArray) AppendUtf8(text, each.charFontIndex);
    return text;
}

template <class Matches>
static const PSDFontAssetSettings::CharRemappingGroup& Find(const PSDFontAssetSettings& settings, Matches matches) {
    static const PSDFontAssetSettings::CharRemappingGroup none;
    const auto& groups = settings.m_CharRemapping;
    const auto found = std::find_if(groups.begin(), groups.end(), matches);
    return found == groups.end() ? none : *found;
}
const PSDFontAssetSettings::CharRemappingGroup& PSDFontAssetSettings::GetCharRemapping(const std::string& key) const {
    return Find(*this, [&](const CharRemappingGroup& group) { return group.m_GroupID == key; });
}
const PSDFontAssetSettings::CharRemappingGroup& PSDFontAssetSettings::GetCharRemapping(int key) const {
    return Find(*this, [&](const CharRemappingGroup& group) { return ParseNumber<int>(group.m_GroupID) == key; });
}

void PSDFontAssetSettings::Write(const std::string& key, const std::map<uint32_t, uint32_t>& characters) {
    CharRemappingGroup& group = m_CharRemapping.emplace_back();
    group.m_GroupID = key;
    for (auto [input, index] : characters) group.m_CharMappingArray.push_back({input, index});
}

}  // namespace client
