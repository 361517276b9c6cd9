// Plain texts with extras: styles by tags, greying, and alignment that depends on the content.
#pragma once

#include "client/Common.h"
#include "engine/ui/text/Text.h"

namespace client {

// Applies the tags described in TextStyleParser.h.
class OspreyStyledText : public Text {
public:
    std::string styleGroupName = "default_pak", styleName = "t1";
    bool supportTextStyleRichText = false;
    bool enableNumberBracketParsing = false;

    const std::string& rawRichText() const { return m_RawRichText; }  // the text before its tags were replaced
    void SetRawRichText(const std::string& value);
    void SetText(const std::string& text) override { SetRawRichText(text); }
    // Gives the text the size and colour of the rule `styleName`.
    void ApplyDefaultStyle();

    BOOST_DESCRIBE_CLASS(OspreyStyledText, (Text),
                         (styleGroupName, styleName, supportTextStyleRichText, enableNumberBracketParsing, rawRichText,
                          SetRawRichText, ApplyDefaultStyle),
                         (), (m_RawRichText))

    void Awake() override;

private:
    std::string m_RawRichText;
};

class StyledText : public Text {
public:
    int styleID = 0;
    BOOST_DESCRIBE_CLASS(StyledText, (Text), (styleID), (), ())
};

class TextEx : public Text {
public:
    bool _gray = false;
    Strong<Material> _grayMat;  // defaults to the interface's grey material

    void SetGray(bool gray);
    void Start() override { SetGray(_gray); }

    BOOST_DESCRIBE_CLASS(TextEx, (Text), (_gray, _grayMat, SetGray), (), ())
};

enum class AutoAlignCondition { NewLine = 0, WordCount = 1, NewLineOrWordCount = 2, SizeAutoLine = 3 };
BOOST_DESCRIBE_ENUM(AutoAlignCondition, NewLine, WordCount, NewLineOrWordCount, SizeAutoLine)

// Selects one of two alignments by a condition, for example to centre short texts and left-align long ones.
class AutoAlignText : public Text {
public:
    AutoAlignCondition m_AutoAlignCondition = AutoAlignCondition::NewLine;
    TextAnchor m_CondtionFalseTextAnchor = TextAnchor::UpperLeft, m_ConditionTrueTextAnchor = TextAnchor::UpperLeft;
    int m_AutoAlignWordCount = 0;
    // the area in which SizeAutoLine measures the text; true: its own rectangle, false: m_needRectSize
    bool isUseOriginSize = true;
    Vec2 m_needRectSize = {};

    void SetText(const std::string& text) override;

    BOOST_DESCRIBE_CLASS(AutoAlignText, (Text),
                         (m_AutoAlignCondition, m_CondtionFalseTextAnchor, m_ConditionTrueTextAnchor,
                          m_AutoAlignWordCount, isUseOriginSize, m_needRectSize),
                         (), ())

private:
    bool IsConditionTrue(const std::string& text);
};

}  // namespace client
