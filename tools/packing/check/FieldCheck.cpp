#include "tools/packing/check/FieldCheck.h"

#include "engine/behaviour/TreeValue.h"
#include "engine/content/TreeReader.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace packing {

using namespace engine;
using Kind = Type::Kind;

void FieldCheck::Named(const Type* wanted) {
    in_.BeginObject();
    if (!in_.NextMember()) in_.Fail("an object without its class");
    const Type* type = Type::Find(in_.key());
    if (!type || (wanted && !type->Is(*wanted)))
        in_.Fail(fmt::format("\"{}\", which is no {}", in_.key(), wanted ? wanted->shortName : "class"));
    Value(type);
    if (in_.NextMember()) in_.Fail(fmt::format("\"{}\", a second class for one object", in_.key()));
}

bool FieldCheck::Tell(const Type& owner, std::string_view field) {
    if (!texts_ || in_.Peek() != JsonReader::Kind::Text) return false;
    texts_(owner, field, in_.ReadText());
    return true;
}

void FieldCheck::Members(const Type& type) {
    in_.BeginObject();
    while (in_.NextMember()) {
        const auto& fields = type.savedFields();
        auto field = std::find_if(fields.begin(), fields.end(), [&](auto& each) { return each.name == in_.key(); });
        if (field != fields.end()) {
            if (!Tell(type, field->name)) Value(field->type);
        } else if ((in_.key() == "enabled" && type.Is(TypeOf<Component>())) ||
                   (in_.key() == "name" && type.Is(TypeOf<Asset>()))) {
            if (!Tell(type, in_.key())) in_.Skip();
        } else if (type.Ignores(in_.key())) {
            in_.Skip();
        } else {
            in_.Fail(fmt::format("\"{}\", which {} hasn't got", in_.key(), type.fullName));
        }
    }
}

void FieldCheck::Value(const Type* type) {
    const JsonReader::Kind form = in_.Peek();
    const bool isList = form == JsonReader::Kind::List, isObject = form == JsonReader::Kind::Object;
    if (type && type->kind == Kind::Class && isObject) return Members(*type);
    if (type && type->kind == Kind::List && isList) {
        in_.BeginList();
        while (in_.NextItem()) Value(type->element);
    } else if (type && type->kind == Kind::Map && isObject) {
        in_.BeginObject();
        while (in_.NextMember()) Value(type->element);
    } else if (type && type->kind == Kind::Optional && form != JsonReader::Kind::Null) {
        Value(type->element);
    } else if (type && (type->kind == Kind::Owner || type->kind == Kind::Shared) && isObject) {
        type->element && type->element->isOpen ? Named(type->element) : Value(type->element);
    } else if (type && type->kind == Kind::Strong && isObject) {
        Named(Type::Find(*type->target));
    } else if (type && type->kind == Kind::Reference && isObject) {
        Members(TypeOf<ObjectAddress>());
    } else if (type && *type->info == typeid(TreeValue) && isObject) {
        TreeMembers();
    } else {
        in_.Skip();
    }
}

// {"variable": "prey"}, or a vector.
void FieldCheck::TreeMembers() {
    in_.BeginObject();
    while (in_.NextMember()) {
        if (in_.key() != "variable" && in_.key() != "x" && in_.key() != "y" && in_.key() != "z")
            in_.Fail(fmt::format("\"{}\", which no value has", in_.key()));
        in_.Skip();
    }
}

}  // namespace packing
