#include "tools/packing/fields/SourceTree.h"

#include "engine/content/MeshData.h"
#include "engine/core/Component.h"
#include "engine/core/Errors.h"
#include "engine/json/Json.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

constexpr int deepest = 200;  // a template inside itself has no end

template <class T>
void ReadPlace(const json::object& text, const char* member, T& value) {
    if (const json::value* given = text.if_contains(member)) value = ReadJson<T>(WriteJson(*given), member);
}

Quat ToRotation(const std::vector<float>& numbers) {
    if (numbers.size() == 4) return Quat{numbers[0], numbers[1], numbers[2], numbers[3]}.normalized();
    if (numbers.size() != 3) throw FormatError("a rotation without three or four numbers");
    return Quat::Euler(numbers[0], numbers[1], numbers[2]);
}

// Changing an object must not move what others point at.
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

SourceObject* ChildOf(SourceObject& object, std::string_view name) {
    for (auto& child : object.children)
        if (child->name == name) return child.get();
    return nullptr;
}

}  // namespace

// ---- components

bool SourceComponent::IsNamed(std::string_view wanted) const {
    return std::string_view(type).substr(type.rfind('.') + 1) == wanted;
}

bool SourceComponent::Is(std::string_view wanted) const {
    if (IsNamed(wanted)) return true;
    const Type *own = Type::Find(type), *base = Type::Find(wanted);
    return own && base && own->Is(*base);
}

const SourceComponent::Layer* SourceComponent::LayerOf(std::string_view member) const {
    for (const Layer& layer : layers_)
        if (layer.body->contains(member)) return &layer;
    return nullptr;
}

const json::value* SourceComponent::Find(std::string_view member) const {
    const Layer* layer = LayerOf(member);
    return layer ? layer->body->if_contains(member) : nullptr;
}

void SourceComponent::Set(std::string_view member, json::value value) {
    if (!isWritable()) throw InvalidOperation(fmt::format("{} belongs to a template", type));
    (*layers_[0].writable)[member] = std::move(value);
}

SourceComponent* SourceObject::Find(std::string_view type) {
    for (SourceComponent& component : components)
        if (component.Is(type)) return &component;
    return nullptr;
}

void SourceObject::ForEach(const std::function<bool(SourceObject&)>& visit) {
    if (!visit(*this)) return;
    for (auto& child : children) child->ForEach(visit);
}

// ---- reading

SourceTree::SourceTree(ContentIndex& index, const BundleSource& bundle, const PackedAsset& asset)
    : index_(index), asset_(asset), name_(asset.name), document_(index.Document(asset)), file_(std::make_shared<SourceFile>(&bundle)) {
    json::object* top = document_.if_object();
    if (!top) throw FormatError(asset.file + " is no object");
    if (asset.kind == "scene") {
        json::value* list = top->if_contains("objects");
        if (list && list->is_array())
            for (json::value& each : list->get_array())
                if (json::object* object = Steady(&each)) roots_.push_back(ReadObject(*object, object, nullptr, file_, 0));
    } else {
        Steady(&document_);
        roots_.push_back(ReadObject(*top, top, nullptr, file_, 0));
        if (roots_[0]->name.empty()) roots_[0]->name = asset.name;
    }
    for (auto& root : roots_) Settle(*root);
}

std::unique_ptr<SourceObject> SourceTree::ReadTemplate(std::string_view reference, SourceObject* parent, const BundleSource& bundle, int depth) {
    ContentIndex::Found found = index_.Find(bundle, reference, "template");
    const json::object* text = found ? index_.Document(*found.asset).if_object() : nullptr;
    if (!text) return std::make_unique<SourceObject>();
    auto object = ReadObject(*text, nullptr, parent, std::make_shared<SourceFile>(found.bundle), depth + 1);
    if (object->name.empty()) object->name = found.asset->name;
    return object;
}

// `writable` is `text` where this file wrote it.
std::unique_ptr<SourceObject> SourceTree::ReadObject(const json::object& text, json::object* writable, SourceObject* parent,
                                                     const std::shared_ptr<SourceFile>& file, int depth) {
    if (depth > deepest) throw FormatError(fmt::format("{}: objects nested too deeply", asset_.file));
    const json::value* original = text.if_contains("template");
    auto object = original && original->is_string() ? ReadTemplate(original->get_string(), parent, *file->bundle, depth) : std::make_unique<SourceObject>();
    object->parent = parent;
    object->written = writable;
    ReadPlace(text, "name", object->name);
    ReadPlace(text, "active", object->active);
    ReadPlace(text, "position", object->position);
    ReadPlace(text, "scale", object->scale);
    if (text.contains("rotation")) {
        std::vector<float> numbers;
        ReadPlace(text, "rotation", numbers);
        object->rotation = ToRotation(numbers);
    }
    if (const json::value* id = text.if_contains("id"); id && id->is_string()) file->ids.emplace(id->get_string(), object.get());

    auto addComponent = [&](std::string_view type, int number, const json::value& body, json::value* ownBody) {
        if (!body.is_object()) return;
        auto place = std::find_if(object->components.begin(), object->components.end(), [&](auto& each) { return each.type == type && each.number == number; });
        if (place == object->components.end()) {
            place = object->components.emplace(place);
            place->type = type;
            place->number = number;
        }
        place->layers_.insert(place->layers_.begin(), {&body.get_object(), ownBody ? &ownBody->get_object() : nullptr, file});
    };
    // What was written and what may be changed are the same values, reached twice.
    json::object* ownComponents = writable ? Steady(writable->if_contains("components")) : nullptr;
    if (const json::value* components = text.if_contains("components"); components && components->is_object())
        for (const auto& [type, body] : components->get_object()) {
            json::value* own = ownComponents ? ownComponents->if_contains(type) : nullptr;
            if (!body.is_array()) addComponent(type, 0, body, own);
            else for (size_t i = 0; i < body.get_array().size(); ++i) addComponent(type, int(i), body.get_array()[i], own ? &own->get_array()[i] : nullptr);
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

// ---- references

SourceObject* SourceTree::Follow(SourceObject& from, std::string_view path, const SourceFile& file) const {
    if (path.starts_with('#')) {
        auto found = file.ids.find(path.substr(1));
        return found == file.ids.end() ? nullptr : found->second;
    }
    SourceObject* at = &from;
    bool fromTop = path.starts_with('/');
    if (fromTop) path.remove_prefix(1);
    while (!path.empty() && at) {
        std::string_view step = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(step.size() + 1, path.size()));
        if (std::exchange(fromTop, false)) {
            auto root = std::find_if(roots_.begin(), roots_.end(), [&](auto& each) { return each->name == step; });
            at = root == roots_.end() ? nullptr : root->get();
        } else if (step == "..") {
            at = at->parent;
        } else if (step != ".") {
            at = ChildOf(*at, step);
        }
    }
    return at;
}

SourceObject* SourceTree::Resolve(SourceObject& from, const SourceComponent& component, std::string_view member, const json::value& reference) const {
    const SourceComponent::Layer* layer = component.LayerOf(member);
    const json::value* path = reference.is_object() ? reference.get_object().if_contains("object") : &reference;
    if (!layer || !path || !path->is_string() || path->get_string().empty() || path->get_string().starts_with("@")) return nullptr;
    return Follow(from, path->get_string(), *layer->file);
}

SourceObject* SourceTree::Resolve(SourceObject& from, const SourceComponent& component, std::string_view member) const {
    const json::value* reference = component.Find(member);
    return reference ? Resolve(from, component, member, *reference) : nullptr;
}

std::vector<SourceObject*> SourceTree::ResolveList(SourceObject& from, const SourceComponent& component, std::string_view member) const {
    std::vector<SourceObject*> objects;
    if (const json::value* list = component.Find(member); list && list->is_array())
        for (const json::value& each : list->get_array()) objects.push_back(Resolve(from, component, member, each));
    return objects;
}

ContentIndex::Found SourceTree::FindAsset(const SourceComponent& component, std::string_view member, std::string_view kind) const {
    const SourceComponent::Layer* layer = component.LayerOf(member);
    const json::value* reference = component.Find(member);
    return reference && reference->is_string() ? index_.Find(*layer->file->bundle, reference->get_string(), kind) : ContentIndex::Found();
}

Bounds SourceTree::BoundsOf(const SourceObject& object, const SourceComponent& renderer) const {
    ContentIndex::Found mesh = FindAsset(renderer, "mesh", "mesh");
    return mesh ? index_.BoundsOf(*mesh.asset).Transformed(object.world) : Bounds{object.world.position(), {}};
}

std::vector<std::string> SourceTree::BonesOf(const SourceComponent& skin) const {
    ContentIndex::Found mesh = FindAsset(skin, "mesh", "mesh");
    return mesh ? MeshData::Read(mesh.asset->bytes, mesh.asset->file).boneNames : std::vector<std::string>();
}

json::value SourceTree::ReferenceTo(SourceObject& from, SourceObject& to, int number) {
    std::set<SourceObject*> above;
    for (SourceObject* at = &from; at; at = at->parent) above.insert(at);
    std::string path;
    SourceObject* shared = &to;
    for (; shared && !above.contains(shared); shared = shared->parent) path = shared->name + (path.empty() ? "" : "/") + path;
    std::string up;
    for (SourceObject* at = &from; at != shared; at = at->parent) up += shared ? "../" : "";
    path = shared ? up + path : "/" + path;
    if (path.ends_with('/')) path.pop_back();
    if (path.empty()) path = ".";
    if (Follow(from, path, *file_) != &to) {  // another object of that name is in the way
        if (!to.written) throw FormatError(fmt::format("{}: \"{}\" can't be told from another object; give it a name of its own", asset_.file, path));
        if (const json::value* id = to.written->if_contains("id")) {
            path = "#" + std::string(id->as_string());
        } else {
            path = fmt::format("#packed{}", file_->ids.size());
            file_->ids.emplace(path.substr(1), &to);
            (*to.written)["id"] = path.substr(1);
        }
    }
    if (number == 0) return json::string(path);
    return json::object{{"object", path}, {"index", number}};
}

bool SourceTree::changed() const {
    return document_ != index_.Document(asset_);
}

void SourceTree::Remove(SourceObject& object) {
    if (!object.written) throw InvalidOperation(fmt::format("{}: \"{}\" belongs to a template", asset_.file, object.name));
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
