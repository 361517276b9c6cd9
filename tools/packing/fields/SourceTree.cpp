#include "tools/packing/fields/SourceTree.h"

#include "engine/core/Errors.h"
#include "engine/json/Json.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

constexpr int deepest = 200;  // levels of nested objects; the limit stops templates that contain themselves

template <class T>
void ReadPlace(const json::object& text, const char* member, T& value) {
    if (const json::value* given = text.if_contains(member)) value = ReadJson<T>(WriteJson(*given), member);
}

// Reserves room for another member, so that adding it doesn't invalidate pointers to the existing ones.
json::object* Steady(json::value* value) {
    json::object* object = value ? value->if_object() : nullptr;
    if (object) object->reserve(object->size() + 1);
    return object;
}

void Settle(SourceObject& object) {
    object.world = Matrix4::TRS(object.position, object.rotation, object.scale);
    if (object.parent) object.world = object.parent->world * object.world;
    for (auto& child : object.children) Settle(*child);
}

}  // namespace

SourceTree::SourceTree(ContentIndex& index, const BundleSource& bundle, const PackedAsset& asset)
    : index_(index),
      asset_(asset),
      name_(asset.name),
      document_(index.Document(asset)),
      file_(std::make_shared<SourceFile>(&bundle)) {
    json::object* top = document_.if_object();
    if (!top) throw FormatError(asset.place + " is not a JSON object");
    if (asset.kind == "scene") {
        json::value* list = top->if_contains("objects");
        if (list && list->is_array())
            for (json::value& each : list->get_array())
                if (json::object* object = Steady(&each))
                    roots_.push_back(ReadObject(*object, object, nullptr, file_, 0));
    } else {
        Steady(&document_);
        roots_.push_back(ReadObject(*top, top, nullptr, file_, 0));
        if (roots_[0]->name.empty()) roots_[0]->name = asset.name;
    }
    for (auto& root : roots_) Settle(*root);
}

std::unique_ptr<SourceObject> SourceTree::ReadTemplate(std::string_view reference, SourceObject* parent,
                                                       const BundleSource& bundle, int depth) {
    ContentIndex::Found found = index_.Find(bundle, reference, "template");
    isWhole_ &= bool(found);
    const json::object* text = found ? index_.Document(*found.asset).if_object() : nullptr;
    if (!text) return std::make_unique<SourceObject>();
    auto object = ReadObject(*text, nullptr, parent, std::make_shared<SourceFile>(found.bundle), depth + 1);
    if (object->name.empty()) object->name = found.asset->name;
    return object;
}

// Reads an object with its components and children. If it is in this file, `writable` is the same JSON as `text`,
// otherwise null.
std::unique_ptr<SourceObject> SourceTree::ReadObject(const json::object& text, json::object* writable,
                                                     SourceObject* parent, const std::shared_ptr<SourceFile>& file,
                                                     int depth) {
    if (depth > deepest) throw FormatError(asset_.place + ": objects are nested too deeply");
    const json::value* original = text.if_contains("template");
    auto object = original && original->is_string() ? ReadTemplate(original->get_string(), parent, *file->bundle, depth)
                                                    : std::make_unique<SourceObject>();
    object->parent = parent;
    object->written = writable;
    ReadPlace(text, "name", object->name);
    ReadPlace(text, "tag", object->tag);
    ReadPlace(text, "active", object->active);
    ReadPlace(text, "position", object->position);
    ReadPlace(text, "scale", object->scale);
    ReadPlace(text, "rotation", object->rotation);
    object->rotation = object->rotation.normalized();
    if (const json::value* id = text.if_contains("id"); id && id->is_string())
        file->ids.emplace(id->get_string(), object.get());

    auto addComponent = [&](std::string_view type, int number, const json::value& body, json::value* ownBody) {
        if (!body.is_object()) return;
        auto place = std::find_if(object->components.begin(), object->components.end(),
                                  [&](auto& each) { return each.type == type && each.number == number; });
        if (place == object->components.end()) {
            place = object->components.emplace(place);
            place->type = type;
            place->number = number;
        }
        place->layers_.insert(place->layers_.begin(),
                              {&body.get_object(), ownBody ? &ownBody->get_object() : nullptr, file});
    };
    // the same components as in `text`, but writable
    json::object* ownComponents = writable ? Steady(writable->if_contains("components")) : nullptr;
    if (const json::value* components = text.if_contains("components"); components && components->is_object())
        for (const auto& [type, body] : components->get_object()) {
            json::value* own = ownComponents ? ownComponents->if_contains(type) : nullptr;
            if (!body.is_array())
                addComponent(type, 0, body, own);
            else
                for (size_t i = 0; i < body.get_array().size(); ++i)
                    addComponent(type, int(i), body.get_array()[i], own ? &own->get_array()[i] : nullptr);
        }

    json::value* ownChildren = writable ? writable->if_contains("children") : nullptr;
    if (const json::value* children = text.if_contains("children"); children && children->is_array())
        for (size_t i = 0; i < children->get_array().size(); ++i) {
            json::object* own = ownChildren ? Steady(&ownChildren->get_array()[i]) : nullptr;
            if (const json::object* child = children->get_array()[i].if_object())
                object->children.push_back(ReadObject(*child, own, object.get(), file, depth + 1));
        }
    return object;
}

void SourceTree::ForEach(const std::function<void(SourceObject&)>& visit) {
    for (auto& root : roots_) root->ForEach([&](SourceObject& object) { return visit(object), true; });
}

void SourceTree::Remove(SourceObject& object) {
    if (!object.written)
        throw InvalidOperation(
            fmt::format("{}: \"{}\" belongs to a template and can't be removed", asset_.place, object.name));
    removed_.insert(object.written);
}

void SourceTree::DropRemoved(json::value* objects) {
    json::array* list = objects ? objects->if_array() : nullptr;
    if (!list) return;
    json::array kept;
    for (json::value& each : *list) {
        json::object* object = each.if_object();
        if (object && removed_.contains(object)) continue;
        if (object) DropRemoved(object->if_contains("children"));
        kept.push_back(std::move(each));
    }
    *list = std::move(kept);
}

Bytes SourceTree::Write() {
    if (!removed_.empty()) {
        DropRemoved(document_.get_object().if_contains("objects"));
        DropRemoved(document_.get_object().if_contains("children"));
        removed_.clear();
    }
    return ToBytes(WriteJson(document_, JsonStyle::Indented));
}

}  // namespace packing
