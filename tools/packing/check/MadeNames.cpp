/*
 * Collects whole names and pieces of names from the texts in scripts, then answers by exact match,
 * prefix or suffix; the sets hold views, so the scripts' text must outlive them.
 */
#include "tools/packing/check/MadeNames.h"

namespace packing {

// Of one letter nobody could tell anything.
static void Keep(std::set<std::string_view>& parts, std::string_view part) {
    // An empty part would match every name in MayHave, since starts_with("") is true.
    if (part.size() > 1) parts.insert(part);
}

static std::string_view NameAtEnd(std::string_view text) {
    size_t begin = text.size();
    while (begin > 0 && IsNamePart(text[begin - 1])) --begin;
    return text.substr(begin);
}

void MadeNames::Note(const std::vector<ScriptWord>& words) {
    for (size_t i = 0; i < words.size(); ++i)
        if (words[i].kind == ScriptWord::Text)
            NoteText(words[i].text, i + 1 < words.size() && words[i + 1].Is(".."), i > 0 && words[i - 1].Is(".."));
}

void MadeNames::NoteText(std::string_view text, bool isBegun, bool isEnded) {
    if (isBegun) Keep(beginnings_, NameAtEnd(text));
    // An end counts only if the whole text is name characters, so ".. 'Open()'" adds none.
    if (isEnded && NameAtEnd(text) == text) Keep(ends_, text);
    // In "OnSkill%d" the slot is at 7, which keeps "OnSkill".
    for (size_t slot = text.find('%'); slot != text.npos; slot = text.find('%', slot + 1))
        Keep(beginnings_, NameAtEnd(text.substr(0, slot)));
    // A text of a single word adds nothing to names_.
    const std::vector<ScriptWord> words = WordsOf(text);
    for (const ScriptWord& word : words)
        if (word.kind == ScriptWord::Name && words.size() > 1) names_.insert(word.text);
}

bool MadeNames::MayHave(std::string_view name) const {
    return names_.contains(name) ||
           std::ranges::any_of(beginnings_, [&](std::string_view part) { return name.starts_with(part); }) ||
           std::ranges::any_of(ends_, [&](std::string_view part) { return name.ends_with(part); });
}

}  // namespace packing
