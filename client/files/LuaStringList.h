// Named lists of texts in a file that is Lua source, so that scripts load it and the host rewrites it:
//
//     return {
//         ["Main"] = {"A","B",},
//     }
//
// Quotes, commas and line breaks in names and texts are written as numbers.
#pragma once

#include "client/Common.h"

namespace client {

class LuaStringListTable;

class LuaStringList {
public:
    std::string name;
    std::vector<std::string> windowNames;

    std::string ToFileString() const;
    // Appends the line's texts; a line of another form gives an empty name.
    void FromFileString(std::string_view line);

    static void WriteFile(const std::string& path, const LuaStringListTable& data);
    // Appends the file's lists; a missing file has none.
    static void ReadFile(const std::string& path, LuaStringListTable& outList);
};

class LuaStringListTable : public std::vector<LuaStringList> {
public:
    // Takes the place of the list with that name, else comes last.
    void Set(LuaStringList data);
};

class LuaTableUtils {
public:
    // Splits a line into its name and the text between its braces; both are empty for a line of another form.
    static void ReadStringKeyLine(std::string_view line, std::string& key, std::string& val);
};

}  // namespace client
