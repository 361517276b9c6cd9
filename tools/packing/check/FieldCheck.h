// Holds JSON against the classes that it is for. Members that they haven't got and values that the game couldn't read are
// refused, with their place in the file:
//
//     FieldCheck(in).Members(TypeOf<MaterialData>());
//
// Others can look at the texts on the way, or at the assets that are named:
//
//     FieldCheck(in, [&](const Type& owner, std::string_view field, std::string_view text) { ... }).Named(nullptr);
//
// or at every member, with a reader of its value (`Visitor`).
#pragma once

#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace packing {

class FieldCheck {
public:
    using Listener = std::function<void(const engine::Type& owner, std::string_view field, std::string_view text)>;
    // `reference` is the kind of place in which the name stands: a Ref, a Strong or a plain text.
    using References = std::function<void(const engine::Type& reference, std::string_view name)>;

    using Visitor = std::function<void(const engine::Type& owner, std::string_view field, engine::JsonReader value)>;

    explicit FieldCheck(engine::JsonReader& in, Listener texts = nullptr) : in_(in), texts_(std::move(texts)) {}
    FieldCheck(engine::JsonReader& in, References references, Visitor visitor = nullptr)
        : in_(in), references_(std::move(references)), visitor_(std::move(visitor)) {}

    // Whether names there are those of assets, with or without an "@".
    static bool HoldsAssets(const engine::Type& reference);

    // One class around its members, {"Bow": {"range": 20}}, which has to be a `wanted`; none: any.
    void Named(const engine::Type* wanted);
    void Members(const engine::Type& type);
    // None: its class isn't known, and anything goes.
    void Value(const engine::Type* type);

private:
    bool Tell(const engine::Type& owner, std::string_view field, const engine::Type* type);
    void Components(const engine::Type& type);
    void Items(const engine::Type& list);
    void Entries(const engine::Type& map);
    void Reference(const engine::Type& type);
    void Undescribed(const engine::Type& type);

    engine::JsonReader& in_;
    Listener texts_;
    References references_;
    Visitor visitor_;
};

}  // namespace packing
