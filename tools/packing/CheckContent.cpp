#include "tools/packing/CheckContent.h"

#include "engine/core/Component.h"
#include "engine/core/Type.h"
#include "engine/json/JsonReader.h"

namespace packing {

using namespace engine;

namespace {

void CheckValue(JsonReader& in, const Type* type);

// {"Bow": {"range": 20}}
void CheckNamed(JsonReader& in) {
    in.BeginObject();
    while (in.NextMember()) {
        const Type* type = Type::Find(in.key());
        CheckValue(in, type);
    }
}

void CheckMembers(JsonReader& in, const Type& type) {
    in.BeginObject();
    while (in.NextMember()) {
        const auto& fields = type.savedFields();
        auto field = std::find_if(fields.begin(), fields.end(), [&](auto& each) { return each.name == in.key(); });
        if (field != fields.end())
            CheckValue(in, field->type);
        else if (in.key() == "enabled" || in.key() == "name")  // components and assets have these
            in.Skip();
        else
            in.Fail(fmt::format("\"{}\", which {} hasn't got", in.key(), type.fullName));
    }
}

// None: its class isn't known, and anything goes.
void CheckValue(JsonReader& in, const Type* type) {
    using Kind = Type::Kind;
    const JsonReader::Kind form = in.Peek();
    const bool isList = form == JsonReader::Kind::List, isObject = form == JsonReader::Kind::Object;
    if (type && type->kind == Kind::Class && isObject) return CheckMembers(in, *type);
    if (type && type->kind == Kind::List && isList) {
        in.BeginList();
        while (in.NextItem()) CheckValue(in, type->element);
    } else if (type && type->kind == Kind::Map && isObject) {
        in.BeginObject();
        while (in.NextMember()) CheckValue(in, type->element);
    } else if (type && type->kind == Kind::Optional && form != JsonReader::Kind::Null) {
        CheckValue(in, type->element);
    } else if (type && (type->kind == Kind::Owner || type->kind == Kind::Shared) && isObject) {
        type->element && type->element->isOpen ? CheckNamed(in) : CheckValue(in, type->element);
    } else if (type && type->kind == Kind::Strong && isObject) {
        CheckNamed(in);
    } else {
        in.Skip();
    }
}

// Several of a kind stand in a list.
void CheckComponents(JsonReader& in) {
    in.BeginObject();
    while (in.NextMember()) {
        const Type* type = Type::Find(in.key());
        if (in.Peek() != JsonReader::Kind::List) {
            CheckValue(in, type);
            continue;
        }
        in.BeginList();
        while (in.NextItem()) CheckValue(in, type);
    }
}

void CheckTree(JsonReader& in) {
    switch (in.Peek()) {
        case JsonReader::Kind::Object:
            in.BeginObject();
            while (in.NextMember())
                in.key() == "components" && in.Peek() == JsonReader::Kind::Object ? CheckComponents(in) : CheckTree(in);
            break;
        case JsonReader::Kind::List:
            in.BeginList();
            while (in.NextItem()) CheckTree(in);
            break;
        default:
            in.Skip();
    }
}

}  // namespace

void CheckContent(const std::vector<BundleSource>& bundles) {
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!asset.file.ends_with(".json") || asset.kind == "text") continue;
            JsonReader in(AsText(asset.bytes), bundle.name + "/" + asset.file);
            asset.kind == "data" ? CheckNamed(in) : CheckTree(in);
            in.End();
        }
}

}  // namespace packing
