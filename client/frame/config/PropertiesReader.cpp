/*
 * Splits lines into keys and values, keeps them as plain text in an ordered map and writes that
 * map back. Text is converted only when a getter asks for a type, so a malformed number shows up
 * at that call and not while loading. Typed setters go through `SetText`, string setters through
 * `SetString`, and the two treat empty values differently.
 */
#include "client/frame/config/PropertiesReader.h"

#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {
namespace {

constexpr std::string_view rawData = "@rawdata";

// Removes the next line from `text` and returns it without its line end, which may be CR LF, LF or CR.
std::string_view TakeLine(std::string_view& text) {
    // Without a line end the search returns `npos`, which `min` turns into the length of the text.
    size_t end = std::min(text.find_first_of("\r\n"), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(end);
    // CR LF counts as one line end. On the last line nothing may be left, and removing more than
    // there is would be undefined, hence the `min`.
    text.remove_prefix(text.starts_with("\r\n") ? 2 : std::min<size_t>(text.size(), 1));
    return line;
}

// Trims before it removes the quotes, so spaces inside them survive: `" x "` keeps both spaces.
// Quotes within the text go too.
std::string WithoutQuotes(std::string_view text) {
    std::string plain(Trim(text));
    std::erase(plain, '"');
    return plain;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
    if constexpr (std::is_same_v<T, bool>)
        return ParseBool(text);
    else if constexpr (std::is_same_v<T, PropertiesReader::Text>)
        return PropertiesReader::Text(text);
    else
        return ParseNumber<T>(text);
}

}  // namespace

PropertiesReader PropertiesReader::Load(std::string_view text, char separator) {
    PropertiesReader reader;
    text = WithoutByteOrderMark(text);
    while (!text.empty()) {
        std::string_view line = Trim(TakeLine(text));
        // `TakeLine` has already removed the marker's line, so `text` is exactly what follows it,
        // with its comments and line ends.
        if (line.starts_with(rawData)) {
            reader._properties.Add(std::string(rawData), std::string(text));
            break;
        }
        // Only the first separator splits the line: `time: 12:30` gives the value `12:30`. Lines
        // without a separator, or with nothing before it, are skipped without an error.
        size_t middle = line.find(separator);
        if (line.starts_with('#') || middle == line.npos || middle == 0) continue;
        reader._properties.Add(WithoutQuotes(line.substr(0, middle)), WithoutQuotes(line.substr(middle + 1)));
    }
    return reader;
}

PropertiesReader PropertiesReader::LoadFormFile(const std::string& path, char separator) {
    return fs::exists(path) ? Load(ReadTextFile(path), separator) : PropertiesReader();
}

const std::string* PropertiesReader::Find(std::string_view key) const {
    return _properties.Find(Trim(key));
}

template <class T>
T PropertiesReader::Get(std::string_view key, T otherwise) const {
    const std::string* text = Find(key);
    if (!text) return otherwise;
    if (text->empty()) return T();
    if (std::optional<T> value = Parse<T>(*text)) return *value;
    throw FormatError(fmt::format("\"{}\" is \"{}\", which is not {}", key, *text,
                                  std::is_same_v<T, bool> ? "true or false" : "a number that fits"));
}
// The getters in the header call this template, but its body is only here, so each type they use
// needs an instantiation or the program won't link.
template PropertiesReader::Text PropertiesReader::Get(std::string_view, Text) const;
template int PropertiesReader::Get(std::string_view, int) const;
template int64_t PropertiesReader::Get(std::string_view, int64_t) const;
template bool PropertiesReader::Get(std::string_view, bool) const;
template float PropertiesReader::Get(std::string_view, float) const;

std::vector<std::string> PropertiesReader::GetStringArray(std::string_view key, char separator,
                                                          std::vector<std::string> otherwise) const {
    const std::string* text = Find(key);
    return text ? Split(*text, separator) : std::move(otherwise);
}

void PropertiesReader::SetString(const std::string& key, const std::string& value) {
    // An empty value leaves the present entry as it was and doesn't clear it.
    if (!key.empty() && !value.empty()) _properties[key] = value;
}

// Stores an empty text too, and trims the key because `Find` looks for the trimmed one.
void PropertiesReader::SetText(std::string_view key, std::string text) {
    if (!key.empty()) _properties[Trim(key)] = std::move(text);
}

void PropertiesReader::SetStringArray(const std::string& key, const std::vector<std::string>& values, char separator) {
    // An empty list joins to an empty text, which `SetString` ignores, so the old list stays.
    SetString(key, fmt::format("{}", fmt::join(values, std::string_view(&separator, 1))));
}

std::string PropertiesReader::Serialize() const {
    std::string text;
    for (auto& [key, value] : _properties) text += key + ":" + value + "\r\n";
    return text;
}

bool PropertiesReader::Write(const std::string& path) const {
    if (path.empty()) return false;
    WriteAtomically(path, Serialize());
    return true;
}

std::string PropertiesReader::ToString() const {
    std::string text;
    for (auto& [key, value] : _properties) text += fmt::format("[{}={}]\n", key, value);
    return text;
}

}  // namespace client
