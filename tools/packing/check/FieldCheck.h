// Holds JSON against the classes that it is for, and refuses what they haven't got, with its place in the file:
//
//     FieldCheck(in).Members(TypeOf<MaterialData>());
//
// Others can look at the texts on the way:
//
//     FieldCheck(in, [&](const Type& owner, std::string_view field, std::string_view text) { ... }).Named(nullptr);
#pragma once

#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace packing {

class FieldCheck {
public:
    using Listener = std::function<void(const engine::Type& owner, std::string_view field, std::string_view text)>;
    explicit FieldCheck(engine::JsonReader& in, Listener texts = nullptr) : in_(in), texts_(std::move(texts)) {}

    // One class around its members, {"Bow": {"range": 20}}, which has to be a `wanted`; none: any.
    void Named(const engine::Type* wanted);
    void Members(const engine::Type& type);
    // None: its class isn't known, and anything goes.
    void Value(const engine::Type* type);

private:
    void TreeMembers();
    bool Tell(const engine::Type& owner, std::string_view field);

    engine::JsonReader& in_;
    Listener texts_;
};

}  // namespace packing
