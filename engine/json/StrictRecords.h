// Reads records that people write for a single program. Here an unknown member isn't skipped as something that a newer
// version has added, but reported with its place, since it must be misspelt.
//
//     for (Villager& each : ReadJsonStrictly<std::vector<Villager>>(text, "people.json")) ...
#pragma once

#include "engine/json/Records.h"

namespace engine {

class RefuseUnknownMembers : public JsonReferences {
public:
    void Read(JsonReader& in, const Type&, void*) override { in.Skip(); }
    bool ReadOther(JsonReader& in, const Type& type, void*) override {
        in.Fail(fmt::format("\"{}\", which {} hasn't got", in.key(), type.fullName));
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
