/*
 * Fills two independent tables of numbered texts, one from JSON text and one from a binary file,
 * and looks texts up in them. Each table is built in a local variable and moved into its static
 * field once it is complete, so input that throws halfway leaves the field unset and a later call
 * can try again. The lookups also work before loading: they then return the number as text.
 */
#include "client/frame/config/CSTRING.h"

#include "engine/core/Errors.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"

namespace client {

void CSTRING::InitCN(std::string_view text) {
    if (s_CSTRING_CHINESE_Lookup) return;
    boost::json::value config = ParseJson(text, "built-in texts");
    const boost::json::object* object = config.if_object();
    auto list = [&](const char* key) {
        const boost::json::value* member = object ? object->if_contains(key) : nullptr;
        if (!member || !member->is_array()) throw FormatError(fmt::format("built-in texts: no list \"{}\"", key));
        return &member->get_array();
    };
    // Entry i of one list belongs to entry i of the other. Surplus texts are ignored, but a number
    // without a text is an error, since the loop below reads values[i] for each key.
    auto &keys = *list("intKeys"), &values = *list("stringValues");
    if (values.size() < keys.size())
        throw FormatError(fmt::format("built-in texts: {} numbers, {} texts", keys.size(), values.size()));
    Table table;
    table.reserve(keys.size());
    for (size_t i = 0; i < keys.size(); ++i) {
        if (!keys[i].is_int64() || !values[i].is_string()) throw FormatError("built-in texts: wrong kind of entry");
        Add(table, static_cast<int>(keys[i].get_int64()), std::string(values[i].get_string()), "built-in texts");
    }
    s_CSTRING_CHINESE_Lookup = std::move(table);
}

std::string CSTRING::GET_CN(BuiltInText index) {
    if (s_CSTRING_CHINESE_Lookup)
        if (auto found = s_CSTRING_CHINESE_Lookup->find(int(index)); found != s_CSTRING_CHINESE_Lookup->end())
            return found->second;
    return std::to_string(int(index));
}

void CSTRING::Init(const std::string& path) {
    if (s_CSTRINGLookup) return;
    Bytes bytes = ReadFile(path);
    BinaryReader in(bytes, path);
    Table table;
    for (uint32_t left = in.ReadCount(5); left > 0; --left) {
        int index = in.Read<int32_t>();
        Add(table, index, std::string(in.ReadText()), path);
    }
    s_CSTRINGLookup = std::move(table);
}

// Unlike GET_CN, tells two cases apart: without a table the number itself comes back, while a
// loaded table without this number gives null.
std::optional<std::string> CSTRING::GET(int index) {
    if (!s_CSTRINGLookup) return std::to_string(index);
    auto found = s_CSTRINGLookup->find(index);
    if (found == s_CSTRINGLookup->end()) return std::nullopt;
    return found->second;
}

// emplace keeps the existing entry and reports false for a repeated number, which becomes an error
// here instead of one text silently hiding the other.
void CSTRING::Add(Table& table, int index, std::string text, std::string_view source) {
    if (!table.emplace(index, std::move(text)).second)
        throw DuplicateKey(fmt::format("{}: the number {} is listed twice", source, index));
}

}  // namespace client
