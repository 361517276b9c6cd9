#include "client/ui/text/TextStyleParser.h"

namespace client {

TextStyleParser& TextStyleParser::parser() {
    static auto* shared = new TextStyleParser;
    return *shared;
}

// One pass over a text. Some of these rules look odd, but existing texts rely on them.
struct TextStyleParser::Pass {
    const TextStyleParser& parser;
    const TextStyleRuleGroupSetting& rules;
    const TextStyleRule *number, *bracket;  // the styles of numbers and brackets; null: they aren't styled

    std::string out, tag, value;
    const TextStyleRule* global = nullptr;
    bool isCurlyBracketOpen = false, readsValue = false, isBracketOpen = false, isNumberOpen = false;
    bool isMatch = false;

    void Write(const std::string& markup) {
        out += markup;
        isMatch = true;
    }
    void CloseNumber() {
        if (std::exchange(isNumberOpen, false)) Write(number->closeString);
    }
    void Take(char c) {
        if (isCurlyBracketOpen)
            (readsValue ? value : tag) += c;
        else
            out += c;
    }

    void Read(char c) {
        if (c == '%' || c == '+' || c == '-' || (c >= '0' && c <= '9')) {
            if (!isCurlyBracketOpen && number && !isBracketOpen && !isNumberOpen) {
                isNumberOpen = true;
                Write(number->openString);
            }
            return Take(c);
        }
        if (c == ')') {
            out += c;
            if (bracket && std::exchange(isBracketOpen, false)) Write(bracket->closeString);
            return;
        }
        if (c == '}') return Apply();
        if (c == '=' && isCurlyBracketOpen) {
            readsValue = true;
            return;
        }
        if (!isCurlyBracketOpen || c == '(' || c == '{') CloseNumber();
        if (c == '{') {
            isCurlyBracketOpen = true;
        } else if (c == '(') {
            if (bracket && !isBracketOpen) {
                isBracketOpen = true;
                Write(bracket->openString);
            }
            out += c;
        } else {
            Take(c);
        }
    }

    void Apply() {
        const std::string name = std::exchange(tag, {}), text = std::exchange(value, {});
        isCurlyBracketOpen = readsValue = false;
        isMatch = true;
        const TextStyleRule* rule = rules.Find(name);
        if (auto action = parser.m_CustomTagAction.find(name); action != parser.m_CustomTagAction.end()) {
            const OnTagAction held = action->second;  // a copy, since the action may replace itself
            held(name, text, out);
        } else if (rule && rule->isGlobal) {
            if (global) out += global->closeString;
            global = rule;
            out += rule->openString;
        } else if (rule) {
            out += rule->openString + text + rule->closeString;
        } else {
            out += "{" + name + (text.empty() ? "" : "=" + text) + "}";
        }
    }

    void End() {
        CloseNumber();
        if (global) Write(global->closeString);
    }
};

std::string TextStyleParser::Parse(const std::string& content, const std::string& tipStyle,
                                   bool enableNumberBracketParsing) const {
    const auto rules = TextStyleRuleGroupGlobalSetting::GetSetting(tipStyle);
    if (content.empty() || !rules) return content;
    const bool all = enableNumberBracketParsing;
    Pass pass{*this, *rules, all ? rules->numberRule.get() : nullptr, all ? rules->bracketRule.get() : nullptr};
    for (char c : content) pass.Read(c);
    pass.End();
    return pass.isMatch ? pass.out : content;
}

}  // namespace client
