#include "client/ui/text/StyledTexts.h"

#include "client/ui/controls/ImageEx.h"
#include "client/ui/text/TextStyleParser.h"
#include "engine/text/Unicode.h"

namespace client {

// ---- OspreyStyledText

void OspreyStyledText::SetRawRichText(const std::string& value) {
    m_RawRichText = value;
    Text::SetText(richText() && supportTextStyleRichText
                      ? TextStyleParser::parser().Parse(value, styleGroupName, enableNumberBracketParsing)
                      : value);
}

void OspreyStyledText::Awake() {
    if (!m_RawRichText.empty()) SetRawRichText(m_RawRichText);  // the template may contain a text with tags
}

void OspreyStyledText::ApplyDefaultStyle() {
    const auto rules = TextStyleRuleGroupGlobalSetting::GetSetting(styleGroupName);
    const TextStyleRule* rule = rules && !styleName.empty() ? rules->Find(styleName) : nullptr;
    if (!rule) return;
    if (rule->size >= 1) SetFontSize(rule->size);
    SetColor(rule->color);
}

// ---- TextEx

void TextEx::SetGray(bool gray) {
    _gray = gray;
    if (!_grayMat) _grayMat = ImageEx::grayMaterial();
    SetMaterial(gray ? _grayMat.get() : nullptr);
}

// ---- AutoAlignText

bool AutoAlignText::IsConditionTrue(const std::string& text) {
    const bool hasNewLine = text.find('\n') != std::string::npos;
    const auto isLong = [&] { return int(Utf16Length(text)) >= m_AutoAlignWordCount; };
    switch (m_AutoAlignCondition) {
        case AutoAlignCondition::NewLine:
            return hasNewLine;
        case AutoAlignCondition::WordCount:
            return isLong();
        case AutoAlignCondition::NewLineOrWordCount:
            return hasNewLine || isLong();
        case AutoAlignCondition::SizeAutoLine:
            break;
        default:
            return false;
    }
    VertexHelper mesh;
    TextLayout layout;
    const int shown = Generate(text, isUseOriginSize ? rectTransform().size() : m_needRectSize, mesh, layout);
    if (verticalOverflow() == VerticalWrapMode::Truncate && size_t(shown) < layout.characters.size()) return true;
    return layout.lines.size() > 1;
}

void AutoAlignText::SetText(const std::string& text) {
    SetAlignment(IsConditionTrue(text) ? m_ConditionTrueTextAnchor : m_CondtionFalseTextAnchor);
    Text::SetText(text);
}

}  // namespace client
