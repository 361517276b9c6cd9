// Built-in message texts by number. They are available from the beginning of the start-up, before any bundle can be
// opened.
//
//     CSTRING::InitCN(textOfTheStartUpObject);
//     LogWarning("{}", CSTRING::GET_CN(BuiltInText::NoTarget));
#pragma once

#include "client/frame/config/BuiltInText.h"

namespace client {

class CSTRING {
public:
    // Reads JSON text with the parallel arrays "intKeys" and "stringValues". Only the first call has an effect.
    static void InitCN(std::string_view text);
    // Returns the text, or the number as text if it is unknown.
    static std::string GET_CN(BuiltInText index);

    // Reads a second table of texts, which `GET` uses, from a binary file: a count, then a number and a text for each
    // entry.
    static void Init(const std::string& path);
    // Returns the text with this number from the file that `Init` has read, or null if the file doesn't contain it.
    // Returns the number as text if no file was read.
    static std::optional<std::string> GET(int index);

private:
    using Table = std::unordered_map<int, std::string>;
    static inline std::optional<Table> s_CSTRINGLookup, s_CSTRING_CHINESE_Lookup;
    static void Add(Table& table, int index, std::string text, std::string_view source);
};

}  // namespace client
