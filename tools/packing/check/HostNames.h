// What the client offers to scripts, bound as it binds it when they start:
//
//     HostNames().Find("Lua.UIManager.ShowWindow")        Answer::There
#pragma once

#include "engine/lua/ScriptState.h"

namespace packing {

class HostNames {
public:
    // Somebody else's: a table that isn't the client's, or what one of its members answers. Members are those of classes,
    // values those of enumerations.
    enum class Answer { There, SomebodyElses, NoSuchMember, NoSuchValue, NoSuchTable };

    HostNames();
    // `missing` gets the first part that isn't there, with all before it.
    Answer Find(std::string_view chain, std::string& missing);
    bool HasGlobal(const std::string& name);
    bool HasModule(const std::string& name);  // that isn't among the content's scripts, as "cjson"

private:
    engine::ScriptState scripts_;
    engine::ScriptState::Using here_{scripts_};
};

}  // namespace packing
