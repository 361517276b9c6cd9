#include "tools/packing/check/FieldCheck.h"

#include "engine/behaviour/TreeValue.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/text/Text.h"

namespace packing {

using namespace engine;
using Kind = Type::Kind;

void FieldCheck::Named(const Type* wanted) {
    in_.BeginObject();
    if (!in_.NextMember()) in_.Fail("an object without a class name");
    const Type* type = Type::Find(in_.key());
    if (!type || (wanted && !type->Is(*wanted)))
        in_.Fail(fmt::format("\"{}\" is not a known {}", in_.key(), wanted ? wanted->shortName : "class"));
    if (!type->make) in_.Fail(fmt::format("\"{}\" is only a base class", in_.key()));
    Value(type);
    if (in_.NextMember()) in_.Fail(fmt::format("\"{}\" is a second class name for one object", in_.key()));
}

// If the next value is a text and there is a listener, passes the text to it and returns true. Enumerators aren't
// passed: they are written as texts, but name nothing.
bool FieldCheck::Tell(const Type& owner, std::string_view field, const Type* type) {
    const bool isName =
        !type || type->kind == Kind::Text || type->kind == Kind::Reference || type->kind == Kind::Strong;
    if (!texts_ || !isName || in_.Peek() != JsonReader::Kind::Text) return false;
    texts_(owner, field, in_.ReadText());
    return true;
}

void FieldCheck::Members(const Type& type) {
    in_.BeginObject();
    while (in_.NextMember()) {
        const auto& fields = type.savedFields();
        auto field = std::find_if(fields.begin(), fields.end(), [&](auto& each) { return each.name == in_.key(); });
        if (field != fields.end()) {
            if (visitor_) visitor_(type, field->name, in_);
            if (!Tell(type, field->name, field->type)) Value(field->type);
        } else if (in_.key() == "enabled" && type.Is(TypeOf<Component>())) {
            in_.ReadBool();
        } else if (in_.key() == "name" && type.Is(TypeOf<Asset>())) {
            if (!Tell(type, in_.key(), nullptr)) in_.ReadText();
        } else if (type.Ignores(in_.key())) {
            in_.Skip();
        } else {
            in_.Fail(fmt::format("\"{}\" is not a member of {}", in_.key(), type.fullName));
        }
    }
}

void FieldCheck::Value(const Type* type) {
    const JsonReader::Kind form = in_.Peek();
    if (!type || type->kind == Kind::Any || form == JsonReader::Kind::Null) return void(in_.Skip());
    switch (type->kind) {
        case Kind::Class:
            if (form != JsonReader::Kind::List && form != JsonReader::Kind::Object && !type->isOpen) FailClass(*type);
            return form == JsonReader::Kind::List ? Components(*type) : Members(*type);
        case Kind::List:
            return Items(*type);
        case Kind::Map:
            return Entries(*type);
        case Kind::Optional:
            return Value(type->element);
        case Kind::Owner:
        case Kind::Shared:
            return type->element->isOpen ? Named(type->element) : Value(type->element);
        case Kind::Reference:
        case Kind::Strong:
            return Reference(*type);
        case Kind::Opaque:
            return Undescribed(*type);
        case Kind::Text: {
            const std::string text(in_.ReadText());
            return references_ ? references_(*type, text) : void();
        }
        default: {
            int64_t nobodys = 0;  // the value is discarded; an int64_t has room for any number or enumerator
            ReadJson(in_, *type, &nobodys);
        }
    }
}

// Tells how a value is written that is neither a list nor an object: vectors, colours and ranges are lists of numbers.
void FieldCheck::FailClass(const Type& type) {
    std::string numbers;
    for (const auto& field : type.savedFields()) {
        if (field.type->kind != Kind::Float) in_.Fail("expected an object");
        numbers += fmt::format("{}{}", numbers.empty() ? "" : ", ", field.name);
    }
    in_.Fail(fmt::format("expected a list [{}]", numbers));
}

// Checks a class that is written as a list, such as [1, 2, 3] for a vector.
void FieldCheck::Components(const Type& type) {
    const auto& fields = type.savedFields();
    in_.BeginList();
    for (size_t next = 0; in_.NextItem(); ++next) {
        if (next == fields.size()) in_.Fail(fmt::format("more values than a {} has", type.fullName));
        Value(fields[next].type);
    }
}

void FieldCheck::Items(const Type& list) {
    const size_t room = list.access->resize ? std::numeric_limits<size_t>::max() : list.size / list.element->size;
    in_.BeginList();
    for (size_t count = 0; in_.NextItem(); ++count) {
        if (count == room) in_.Fail(fmt::format("more than {} values", room));
        Value(list.element);
    }
}

void FieldCheck::Entries(const Type& map) {
    in_.BeginObject();
    while (in_.NextMember()) {
        if (map.key->kind != Kind::Text && !map.key->EnumValue(in_.key()) && !ParseNumber<int64_t>(in_.key()))
            in_.Fail(fmt::format("the key \"{}\" is not a valid {}", in_.key(), map.key->fullName));
        Value(map.element);
    }
}

bool FieldCheck::HoldsAssets(const Type& reference) {
    const Type* target = reference.target ? Type::Find(*reference.target) : nullptr;
    return reference.kind == Kind::Strong || (target && target->Is(TypeOf<Asset>()));
}

void FieldCheck::Reference(const Type& type) {
    if (in_.Peek() != JsonReader::Kind::Object) {
        const std::string name(in_.ReadText());
        if (references_) references_(type, name);
    } else if (type.kind == Kind::Strong) {
        Named(Type::Find(*type.target));
    } else {
        JsonReader again = in_;
        Members(TypeOf<ObjectAddress>());
        ObjectAddress address;
        ReadJson(again, TypeOf<ObjectAddress>(), &address);
        if (references_) references_(type, address.object);
    }
}

// Checks a value whose class has no registered fields. Only the values of behaviour trees' tasks are examined, which
// may be {"variable": "prey"} or a vector; others are skipped.
void FieldCheck::Undescribed(const Type& type) {
    if (*type.info != typeid(TreeValue) || in_.Peek() != JsonReader::Kind::Object) return void(in_.Skip());
    in_.BeginObject();
    while (in_.NextMember()) {
        if (in_.key() != "variable" && in_.key() != "x" && in_.key() != "y" && in_.key() != "z")
            in_.Fail(fmt::format("\"{}\" is not a member of a task's value", in_.key()));
        if (visitor_ && in_.key() == "variable") visitor_(type, in_.key(), in_);
        in_.Skip();
    }
}

}  // namespace packing
