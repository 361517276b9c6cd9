// Declares what a plain number or name in a member refers to, since its type doesn't tell: a table row, a point of a
// model, a function of the Lua scripts. Declared once, beside the registration of the class, or for the rows of a
// table:
//
//     Register<FightChangeTip>("FightChangeTip");
//     Leads<FightChangeTip>("sound", {"soundID"});
//
//     Lead::Of(TypeOf<FightChangeTip>(), "soundID")->kind        // "sound"; Of returns null for any other member
//
// Only the tool that checks content uses this (tools/packing/check/KnownThings.h lists the kinds), never the running
// game.
#pragma once

#include "engine/core/Type.h"

namespace engine {

struct Lead {
    // Which elements of a list refer to something: all, only the first one, or all except the first one.
    enum Part { All, First, BehindFirst };
    // Whether a table row without a value in this column does nothing.
    enum Need { Optional, Needed };

    const char* kind;
    Part part = All;
    Need need = Optional;

    // returns what the member refers to, or null if nothing is declared; also finds members declared for a base class
    static const Lead* Of(const Type& owner, std::string_view member);
    static const Lead* Of(const std::type_info& owner, std::string_view member);
    static void Add(const std::type_info& owner, const char* member, const Lead& lead);
};

template <class Owner>
void Leads(const char* kind, std::initializer_list<const char*> members, Lead::Part part = Lead::All,
           Lead::Need need = Lead::Optional) {
    for (const char* member : members) Lead::Add(typeid(Owner), member, {kind, part, need});
}

}  // namespace engine
