// Reads the fields of script tables that describe things on maps. Numbers may be given as texts. A missing field leaves
// the variable unchanged.
//
//     ScriptFields item(table);
//     item.Read("_lv", _lv);
//     item.Read("pos", pos);                  // throws if it isn't a position
#pragma once

#include "client/Common.h"
#include "engine/core/Variant.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class ScriptFields {
public:
    explicit ScriptFields(const ScriptTable& table) : table_(table) {}
    void Read(const char* key, int& field) const;
    void Read(const char* key, float& field) const;
    void Read(const char* key, bool& field) const;
    void Read(const char* key, Vec2& field) const;
    void Read(const char* key, std::string& field) const;

    // Converts a value to a number. Throws FormatError for a text that isn't a number.
    template <class T>
    static T Number(const Variant& value);
    static std::vector<int> Numbers(const Variant& list);

private:
    Variant At(const char* key) const;
    const ScriptTable& table_;
};

}  // namespace client
