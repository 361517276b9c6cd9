/*
 * Colours, text components, number formats, UTF-16 strings, patterns and JSON lists for scripts.
 * Colour codes are cut into pairs of hexadecimal digits, and their length decides whether alpha is
 * read. The string functions share one range check, so a bad index throws instead of being
 * clipped. The functions that set a text skip a missing component, but ChangeTextColor throws.
 */
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/script_api/ui/UIHelper.h"
#include "engine/core/Errors.h"
#include "engine/json/Json.h"
#include "engine/platform/SystemLanguage.h"
#include "engine/text/Format.h"
#include "engine/text/Regex.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextEffects.h"

namespace client {

// ---- colours

static float Channel(const std::string& code, size_t place) {
    // The std::min keeps substr from throwing its own exception on a short code. Reading alpha at
    // place 7 of "#rrggbb" yields "", which is then reported as a FormatError.
    const std::string digits = code.substr(std::min(place, code.size()), 2);
    // Checked before std::stoi, which would accept a pair such as "+f" and throw a different
    // exception for "zz".
    if (digits.size() != 2 || digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        throw FormatError(fmt::format("\"{}\" is no colour code", code));
    // "80" is 128, which gives 128 / 255, about 0.502.
    return float(std::stoi(digits, nullptr, 16)) / 255;
}
Color UIHelperTexts::HTMLRGBTOColor(const std::string& code) {
    return {Channel(code, 1), Channel(code, 3), Channel(code, 5), 1};
}
Color UIHelperTexts::HTMLRGBAToColor(const std::string& code) {
    return {Channel(code, 1), Channel(code, 3), Channel(code, 5), Channel(code, 7)};
}
static Color ReadColor(const std::string& code, const char* complaint) {
    // Nine characters mean that alpha is present, seven that it is not. Other lengths throw, with
    // the code appended to the caller's complaint.
    if (code.size() == 9) return UIHelperTexts::HTMLRGBAToColor(code);
    if (code.size() == 7) return UIHelperTexts::HTMLRGBTOColor(code);
    throw FormatError(complaint + code);
}
void UIHelperTexts::ChangeTextColor(const SceneObject& root, const std::string& code) {
    auto* text = root.GetComponent<Text>();
    if (!text) throw MissingObject(root.name() + " has no text");
    text->SetColor(ReadColor(code, "未识别的颜色编码:"));
}
void UIHelperTexts::ChangeOutLineColor(const SceneObject& root, const std::string& code) {
    auto* effect = root.GetComponent<Shadow>();
    // An Outline is also a Shadow here, so it takes precedence if the object has both. With
    // neither, the code is not even checked.
    if (auto* outline = root.GetComponent<Outline>()) effect = outline;
    if (effect) effect->SetEffectColor(ReadColor(code, "未识别的html color："));
}

// ---- texts

void UIHelperTexts::TransformSetText(const Transform& transform, const std::string& child, const std::string& text) {
    // An empty child name means the transform itself. A path that leads nowhere, or to an object
    // without a Text, is ignored.
    const Transform* at = child.empty() ? &transform : transform.Find(child);
    if (Text* found = at ? at->GetComponent<Text>() : nullptr) found->SetText(text);
}
void UIHelperTexts::FindSetTextArea(const SceneObject& root, const std::string& name, const std::string& text) {
    const Transform* at = name.empty() ? &root.transform() : root.transform().Find(name);
    if (auto* area = at ? at->GetComponent<CSGUITextArea>() : nullptr) area->SetText(text);
}

// Writes a whole number as it is usual in the player's country.
static std::string WithThousands(const FormatArgument& number) {
    // Each row holds a separator and the beginnings of the language names that use it. Row order
    // matters for "fil" as well: in a later row than "fi" it would never be reached. Languages not
    // listed keep the comma.
    static constexpr std::pair<const char*, const char*> separators[] = {
        {"’", "de_CH it_CH"},
        {",", "es_MX es_PE es_US fil"},
        {"\u00A0", "bg cs de_AT fi fr hu lt lv nb pl pt_PT ru sk sv uk"},
        {".", "da de el es hr id it nl pt ro sl sr tr vi"}};
    const std::string text = number.Text("N0"), language = SystemLanguage("LC_NUMERIC");
    for (const auto& [separator, languages] : separators)  // the first match counts: "de_CH" comes before "de"
        for (const std::string& each : Split(languages, ' '))
            if (language.starts_with(each)) return ReplaceAll(text, ",", separator);
    return text;
}
std::string UIHelperTexts::FormatToThousands(double value) {
    return WithThousands(value);
}
std::string UIHelperTexts::FormatToThousands(int64_t value) {
    return WithThousands(value);
}

static void CheckRange(const std::string& text, int start, int length) {
    // Negative values are ruled out first, so the casts keep their value, and adding as size_t
    // avoids an int overflow. For a text of 5 units, start 5 with length 0 passes, while start 4
    // with length 2 makes 6 and throws.
    if (start < 0 || length < 0 || size_t(start) + size_t(length) > Utf16Length(text))
        throw OutOfRange(fmt::format("\"{}\" has no {} units from {} on", text, length, start));
}
std::string UIHelperTexts::GetStrIndex(const std::string& text, int index) {
    // Asks for exactly one unit, so an index equal to the length throws.
    return SubString(text, index, 1);
}
int UIHelperTexts::GetStrLen(const std::string& text) {
    return int(Utf16Length(text));
}
std::string UIHelperTexts::SubString(const std::string& text, int startIndex, int length) {
    CheckRange(text, startIndex, length);
    return Utf16Substring(text, size_t(startIndex), size_t(length));
}

// ---- patterns and lists

bool UIHelperTexts::RegexIsMatch(const std::string& input, const std::string& pattern) {
    return Regex::Cached(pattern)->IsMatch(input);
}
std::map<int, std::string> UIHelperTexts::RegexMatch(const std::string& input, const std::string& pattern) {
    std::map<int, std::string> groups;
    // Only one search is made. Keys are the positions in the match's group list, from 0, and no
    // match leaves the map empty.
    if (const auto match = Regex::Cached(pattern)->Search(input))
        for (size_t i = 0; i < match->groups.size(); ++i) groups[int(i)] = match->groups[i];
    return groups;
}

// Returns the member `name` of a JSON object as text: a string without its quotes, any other value as JSON. Returns ""
// if the member is missing or null.
static std::string MemberAsText(const boost::json::value& object, const char* name) {
    // Throws if the value is not a JSON object, so one wrong element makes SortByKey fail as a
    // whole.
    const boost::json::value* member = object.as_object().if_contains(name);
    if (!member || member->is_null()) return "";
    return member->is_string() ? std::string(member->as_string()) : WriteJson(*member);
}

std::string UIHelperTexts::SortByKey(const std::string& text) {
    std::vector<std::pair<std::string, std::string>> pairs;
    const boost::json::value document = ParseJson(text);
    for (const boost::json::value& each : document.as_array())
        pairs.emplace_back(MemberAsText(each, "key"), MemberAsText(each, "value"));
    // Stable, so entries with equal keys keep their order from the input. Entries without a key
    // compare as "".
    std::stable_sort(pairs.begin(), pairs.end(),
                     [](const auto& a, const auto& b) { return CompareForReaders(a.first, b.first) < 0; });
    boost::json::array sorted;
    // Values always leave as strings: {"key": "b", "value": 1} becomes {"Key": "b", "Value": "1"}.
    for (const auto& [key, value] : pairs) sorted.push_back(boost::json::object{{"Key", key}, {"Value", value}});
    return WriteJson(sorted);
}

}  // namespace client
