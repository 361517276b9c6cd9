// Named lists of strings in a Lua source file, which the scripts load and the C++ client rewrites:
//
//     return {
//         ["Main"] = {"A","B",},
//     }
//
// Quotes, commas and line breaks in names and strings are escaped as decimal codes.
#pragma once

#include "client/Common.h"

namespace client {

class LuaStringListTable;

class LuaStringList {
public:
    std::string name;
    std::vector<std::string> windowNames;

    std::string ToFileString() const;
    // Reads the name and appends the strings of a line such as `["Main"] = {"A","B",},`. If the line doesn't have this
    // form, the name becomes empty.
    void FromFileString(std::string_view line);

    static void WriteFile(const std::string& path, const LuaStringListTable& data);
    // Appends the lists of a file. A missing file counts as empty.
    static void ReadFile(const std::string& path, LuaStringListTable& outList);
};

class LuaStringListTable : public std::vector<LuaStringList> {
public:
    // Replaces the list of the same name, or appends a new one.
    void Set(LuaStringList data);
};

class LuaTableUtils {
public:
    // Splits a line into the name and the text between its braces. Both are empty if the line has another form.
    static void ReadStringKeyLine(std::string_view line, std::string& key, std::string& val);
};

}  // namespace client
