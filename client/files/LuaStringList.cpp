#include "client/files/LuaStringList.h"

#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {

// Returns the text as a quoted string. Characters that would end the string, or be lost when it is read back, are
// written as decimal codes: "a\034b". Otherwise a text could run as code.
static std::string Quote(std::string_view text) {
    std::string quoted = "\"";
    for (const char each : text) {
        const bool isPlain = uint8_t(each) >= ' ' && each != '"' && each != '\\' && each != ',';
        isPlain ? void(quoted += each) : void(quoted += fmt::format("\\{:03}", uint8_t(each)));
    }
    return quoted + "\"";
}

static std::string Unquote(std::string_view inside) {
    std::string text;
    while (!inside.empty()) {
        std::optional<uint32_t> number;
        if (inside[0] == '\\' && inside.size() >= 4) number = ParseNumber<uint32_t>(inside.substr(1, 3));
        text += number ? char(*number) : inside[0];
        inside.remove_prefix(number ? 4 : 1);
    }
    return text;
}

std::string LuaStringList::ToFileString() const {
    std::string text = "\t[" + Quote(name) + "] = {";
    for (const std::string& window : windowNames) text += Quote(window) + ",";
    return text + "},";
}

void LuaStringList::FromFileString(std::string_view line) {
    std::string list;
    LuaTableUtils::ReadStringKeyLine(line, name, list);
    name = Unquote(name);
    for (const std::string& piece : Split(list, ','))
        if (piece.size() >= 2) windowNames.push_back(Unquote(std::string_view(piece).substr(1, piece.size() - 2)));
}

void LuaStringList::WriteFile(const std::string& path, const LuaStringListTable& data) {
    std::string text = "return {\n";
    for (const LuaStringList& list : data) text += list.ToFileString() + "\n";
    WriteAtomically(path, text + "}\n");
}

void LuaStringList::ReadFile(const std::string& path, LuaStringListTable& outList) {
    if (!fs::exists(path)) return;
    std::vector<std::string> lines = Split(ReadTextFile(path), '\n');
    if (lines.back().empty()) lines.pop_back();  // the empty text after the last line break
    for (size_t i = 1; i + 1 < lines.size(); ++i) outList.emplace_back().FromFileString(lines[i]);
}

void LuaStringListTable::Set(LuaStringList data) {
    auto found = std::find_if(begin(), end(), [&](const LuaStringList& list) { return list.name == data.name; });
    if (found == end())
        push_back(std::move(data));
    else
        *found = std::move(data);
}

// Matches a tab and ["name"] = {list}, where name and list have at least one character each.
void LuaTableUtils::ReadStringKeyLine(std::string_view line, std::string& key, std::string& val) {
    constexpr std::string_view open = "\t[\"", middle = "\"] = {", close = "},";
    key.clear();
    val.clear();
    size_t begin = line.find(open), end = line.rfind(close);
    if (begin == line.npos || end == line.npos) return;
    begin += open.size();
    size_t cut = line.substr(0, end).rfind(middle);
    if (cut == line.npos || cut <= begin || cut + middle.size() >= end) return;
    key = line.substr(begin, cut - begin);
    val = line.substr(cut + middle.size(), end - cut - middle.size());
}

}  // namespace client
