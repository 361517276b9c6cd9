// Message texts by number, there from the first moment of start-up, before any bundle can be opened.
//
//     CSTRING::InitCN(textOfTheStartUpObject);
//     LogWarning("{}", CSTRING::GET_CN(BuiltInText::NoTarget));
#pragma once

#include "client/frame/config/BuiltInText.h"

namespace client {

class CSTRING {
public:
    // JSON text with the parallel arrays "intKeys" and "stringValues". The first text wins, later ones are ignored.
    static void InitCN(std::string_view text);
    // The number itself, as text, when nothing is known for it.
    static std::string GET_CN(BuiltInText index);

    // A second table from a binary file: a count, then number and text for each.
    static void Init(const std::string& path);
    // Without the table the number as text; none when the table lacks it.
    static std::optional<std::string> GET(int index);

private:
    using Table = std::unordered_map<int, std::string>;
    static inline std::optional<Table> s_CSTRINGLookup, s_CSTRING_CHINESE_Lookup;
    static void Add(Table& table, int index, std::string text, std::string_view source);
};

}  // namespace client
