// Reads records from files that people write by hand. ReadJson skips unknown members, which a newer version may have
// added. Here they are errors, reported with their place, since they must be misspelt.
//
//     for (Villager& each : ReadJsonStrictly<std::vector<Villager>>(text, "people.json")) ...
#pragma once

#include "engine/json/Records.h"

namespace engine {

class RefuseUnknownMembers : public JsonReferences {
public:
    void Read(JsonReader& in, const Type&, void*) override { in.Skip(); }
    bool ReadOther(JsonReader& in, const Type& type, void*) override {
        in.Fail(fmt::format("\"{}\" is not a member of {}", in.key(), type.fullName));
    }
};

template <class T>
T ReadJsonStrictly(std::string_view text, std::string_view name) {
    T object{};
    JsonReader in(text, name);
    RefuseUnknownMembers strictly;
    ReadJson(in, TypeOf<T>(), &object, &strictly);
    in.End();
    return object;
}

}  // namespace engine
