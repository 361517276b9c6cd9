// Checks JSON against the class that it is read into. Unknown members and values that can't be read throw an exception
// with their place in the file:
//
//     FieldCheck(in).Members(TypeOf<MaterialData>());
//
// A listener can receive the texts, or the assets that are referred to:
//
//     FieldCheck(in, [&](const Type& owner, std::string_view field, std::string_view text) { ... }).Named(nullptr);
//
// A `Visitor` receives every member, with a reader of its value.
#pragma once

#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace packing {

class FieldCheck {
public:
    using Listener = std::function<void(const engine::Type& owner, std::string_view field, std::string_view text)>;
    // Receives the name of each asset that a field refers to. `reference` is the type of the field: a Ref, a Strong or
    // a text.
    using References = std::function<void(const engine::Type& reference, std::string_view name)>;

    using Visitor = std::function<void(const engine::Type& owner, std::string_view field, engine::JsonReader value)>;

    explicit FieldCheck(engine::JsonReader& in, Listener texts = nullptr) : in_(in), texts_(std::move(texts)) {}
    FieldCheck(engine::JsonReader& in, References references, Visitor visitor = nullptr)
        : in_(in), references_(std::move(references)), visitor_(std::move(visitor)) {}

    // Returns whether a field of this type can only refer to assets. Names in it then needn't begin with "@".
    static bool HoldsAssets(const engine::Type& reference);

    // Checks an object whose class name surrounds its members: {"Bow": {"range": 20}}. The class must derive from
    // `wanted`, unless that is null.
    void Named(const engine::Type* wanted);
    void Members(const engine::Type& type);
    // Checks a value. If `type` is null, the class is unknown and any value is accepted.
    void Value(const engine::Type* type);

private:
    bool Tell(const engine::Type& owner, std::string_view field, const engine::Type* type);
    [[noreturn]] void FailClass(const engine::Type& type);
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
