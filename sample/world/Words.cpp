#include "sample/world/Words.h"

#include "client/tables/Language.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/JsonReader.h"
#include "engine/platform/SystemLanguage.h"

namespace sample {

using namespace engine;

// Returns a text's placeholders, by name or index: "0" and "1:>3" for "{} has level {:>3}". A single brace, which is
// invalid in any text, is returned, too, so that it is noticed. So is "{" for a text with both "{}" and "{1}", which
// can't be formatted.
static std::set<std::string> Placeholders(std::string_view text) {
    std::set<std::string> names;
    int count = 0;
    bool isNumbered = false;
    for (size_t at = 0; (at = text.find_first_of("{}", at)) != text.npos; ++at) {
        const size_t end = text[at] == '{' ? text.find_first_of("{}", at + 1) : text.npos;
        if (end == text.npos || text[end] != '}') {
            names.emplace(text.substr(at, 1));
            continue;
        }
        const std::string_view inside = text.substr(at + 1, end - at - 1), name = inside.substr(0, inside.find(':'));
        names.emplace((name.empty() ? std::to_string(count++) : std::string(name)).append(inside, name.size()));
        isNumbered |= !name.empty() && name[0] >= '0' && name[0] <= '9';
        at = end;
    }
    if (count > 0 && isNumbered) names.emplace("{");
    return names;
}

Words::Words(const fs::path& folder) {
    const fs::path file = folder / "english.json";
    if (SystemLanguage().starts_with("zh") || !fs::exists(file)) return;
    const std::string text = ReadTextFile(file);
    JsonReader in(text, file.string());
    in.BeginObject();
    while (in.NextMember()) {
        const auto [translation, isNew] = known_.emplace(in.key(), "");
        if (!isNew) in.Fail(fmt::format("\"{}\" is translated already", in.key()));
        translation->second = in.ReadText();
    }
    in.End();
    for (const auto& [chinese, english] : known_)
        if (Placeholders(chinese) != Placeholders(english))
            throw FormatError(
                fmt::format("{}: \"{}\" must have the same placeholders as \"{}\"", file.string(), english, chinese));
}

std::string Words::operator()(const std::string& text) const {
    const auto found = known_.find(text);
    if (found != known_.end()) return found->second;
    if (!known_.empty() && client::Language::HasChinese(text)) LogWarning("english.json lacks \"{}\"", text);
    return text;
}

}  // namespace sample
