// Applies named styles to texts: by tags in braces, and automatically to numbers and brackets.
//
//     TextStyleParser::parser().Parse("{t1}Attack{t2=fast} 100% (+5)", "default_pak", true)
//
// {t1} is a global style, which holds until the next global one; {t2=fast} styles only its own text. Unknown tags stay
// in the text.
#pragma once

#include "client/ui/text/TextStyleRule.h"

namespace client {

class TextStyleParser {
public:
    // Appends the replacement of a custom tag to `out`. It may throw, and may parse other texts.
    using OnTagAction = std::function<void(const std::string& tag, const std::string& value, std::string& out)>;

    static TextStyleParser& parser();
    void SetCutomTagAction(const std::string& tag, OnTagAction action) { m_CustomTagAction[tag] = std::move(action); }
    // Returns the text with its styles applied. It is unchanged if the style group is unknown or nothing needs a style.
    std::string Parse(const std::string& content, const std::string& tipStyle, bool enableNumberBracketParsing) const;

private:
    struct Pass;
    std::map<std::string, OnTagAction> m_CustomTagAction;
};

}  // namespace client
