// Where members lead that hold a plain number or name, of which their type tells nothing: to a row, a place on a body, a
// function of the scripts. Said once, beside the registration of their class, or for the rows of a table:
//
//     Register<FightChangeTip>("FightChangeTip");
//     Leads<FightChangeTip>("sound", {"soundID"});
//
//     Lead::Of(TypeOf<FightChangeTip>(), "soundID")->kind        "sound"; none for any other member
//
// Who checks content asks (tools/packing/check/KnownThings.h has the kinds); the running game never does.
#pragma once

#include "engine/core/Type.h"

namespace engine {

struct Lead {
    // Which values of a list: some begin with one of another meaning, which stands alone at times.
    enum Part { All, First, BehindFirst };

    const char* kind;
    Part part;

    static const Lead* Of(const Type& owner, std::string_view member);  // also what a base says
    static const Lead* Of(const std::type_info& owner, std::string_view member);
    static void Add(const std::type_info& owner, const char* member, const Lead& lead);
};

template <class Owner>
void Leads(const char* kind, std::initializer_list<const char*> members, Lead::Part part = Lead::All) {
    for (const char* member : members) Lead::Add(typeid(Owner), member, {kind, part});
}

}  // namespace engine
