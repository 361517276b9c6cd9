// Puts looks into texts: by tags in braces, and for numbers and brackets by themselves.
//
//     TextStyleParser::parser().Parse("{t1}Attack{t2=fast} 100% (+5)", "default_pak", true)
//
// {t1} is a rule that holds until the next such one, {t2=fast} one for its own text. What nobody knows stays as it is.
#pragma once

#include "client/ui/text/TextStyleRule.h"

namespace client {

class TextStyleParser {
public:
    // Writes what a tag of the program's own comes to. It may throw, or parse other texts.
    using OnTagAction = std::function<void(const std::string& tag, const std::string& value, std::string& out)>;

    static TextStyleParser& parser();
    void SetCutomTagAction(const std::string& tag, OnTagAction action) { m_CustomTagAction[tag] = std::move(action); }
    // The text itself when there is no such group of rules, or nothing to style.
    std::string Parse(const std::string& content, const std::string& tipStyle, bool enableNumberBracketParsing) const;

private:
    struct Pass;
    std::map<std::string, OnTagAction> m_CustomTagAction;
};

}  // namespace client
