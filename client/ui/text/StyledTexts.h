// Plain texts with something more: looks by tags, grey, aligned by what they say.
#pragma once

#include "client/Common.h"
#include "engine/ui/text/Text.h"

namespace client {

// Reads the tags of TextStyleParser.h.
class OspreyStyledText : public Text {
public:
    std::string styleGroupName = "default_pak", styleName = "t1";
    bool supportTextStyleRichText = false;
    bool enableNumberBracketParsing = false;

    const std::string& rawRichText() const { return m_RawRichText; }  // as it was written
    void SetRawRichText(const std::string& value);
    void SetText(const std::string& text) override { SetRawRichText(text); }
    // Size and colour of the rule `styleName`.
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
    Strong<Material> _grayMat;  // the windows' usual one, if none is set

    void SetGray(bool gray);
    void Start() override { SetGray(_gray); }

    BOOST_DESCRIBE_CLASS(TextEx, (Text), (_gray, _grayMat, SetGray), (), ())
};

enum class AutoAlignCondition { NewLine = 0, WordCount = 1, NewLineOrWordCount = 2, SizeAutoLine = 3 };
BOOST_DESCRIBE_ENUM(AutoAlignCondition, NewLine, WordCount, NewLineOrWordCount, SizeAutoLine)

// Short texts stand in the middle, say, and long ones begin at the left.
class AutoAlignText : public Text {
public:
    AutoAlignCondition m_AutoAlignCondition = AutoAlignCondition::NewLine;
    TextAnchor m_CondtionFalseTextAnchor = TextAnchor::UpperLeft, m_ConditionTrueTextAnchor = TextAnchor::UpperLeft;
    int m_AutoAlignWordCount = 0;
    bool isUseOriginSize = true;  // it has to fit its rectangle, else `m_needRectSize`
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
