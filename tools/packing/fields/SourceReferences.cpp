// Reads the members of components and resolves their references.
#include "engine/content/MeshData.h"
#include "engine/core/Component.h"
#include "engine/core/Errors.h"
#include "engine/core/Transform.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

static SourceObject* ChildOf(SourceObject& object, std::string_view name) {
    for (auto& child : object.children)
        if (child->name == name) return child.get();
    return nullptr;
}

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

const json::value* SourceComponent::FindOwn(std::string_view member) const {
    return isWritable() ? layers_[0].body->if_contains(member) : nullptr;
}

void SourceComponent::Set(std::string_view member, json::value value) {
    if (!isWritable()) throw InvalidOperation(fmt::format("{} belongs to a template and can't be changed", type));
    (*layers_[0].writable)[member] = std::move(value);
}

SourceComponent* SourceObject::Find(std::string_view type) {
    for (SourceComponent& component : components)
        if (component.Is(type)) return &component;
    return nullptr;
}

bool SourceObject::isKnown() const {
    return std::ranges::all_of(components, [](const SourceComponent& each) { return Type::Find(each.type); });
}

bool SourceObject::MayHave(const Type& component) const {
    if (!component.Is(TypeOf<Component>()) || &component == &TypeOf<Transform>() || !isKnown()) return true;
    return std::ranges::any_of(components,
                               [&](const SourceComponent& each) { return Type::Find(each.type)->Is(component); });
}

void SourceObject::ForEach(const std::function<bool(SourceObject&)>& visit) {
    if (!visit(*this)) return;
    for (auto& child : children) child->ForEach(visit);
}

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

SourceObject* SourceTree::Resolve(SourceObject& from, const SourceComponent& component, std::string_view member,
                                  const json::value& reference) const {
    const SourceComponent::Layer* layer = component.LayerOf(member);
    const json::value* path = reference.is_object() ? reference.get_object().if_contains("object") : &reference;
    if (!layer || !path || !path->is_string() || path->get_string().empty() || path->get_string().starts_with("@"))
        return nullptr;
    return Follow(from, path->get_string(), *layer->file);
}

SourceObject* SourceTree::Resolve(SourceObject& from, const SourceComponent& component, std::string_view member) const {
    const json::value* reference = component.Find(member);
    return reference ? Resolve(from, component, member, *reference) : nullptr;
}

std::vector<SourceObject*> SourceTree::ResolveList(SourceObject& from, const SourceComponent& component,
                                                   std::string_view member) const {
    std::vector<SourceObject*> objects;
    if (const json::value* list = component.Find(member); list && list->is_array())
        for (const json::value& each : list->get_array()) objects.push_back(Resolve(from, component, member, each));
    return objects;
}

ContentIndex::Found SourceTree::FindAsset(const SourceComponent& component, std::string_view member,
                                          std::string_view kind) const {
    const SourceComponent::Layer* layer = component.LayerOf(member);
    const json::value* reference = component.Find(member);
    return reference && reference->is_string() ? index_.Find(*layer->file->bundle, reference->get_string(), kind)
                                               : ContentIndex::Found();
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
    for (; shared && !above.contains(shared); shared = shared->parent)
        path = shared->name + (path.empty() ? "" : "/") + path;
    std::string up;
    for (SourceObject* at = &from; at != shared; at = at->parent) up += shared ? "../" : "";
    path = shared ? up + path : "/" + path;
    if (path.ends_with('/')) path.pop_back();
    if (path.empty()) path = ".";
    if (Follow(from, path, *file_) != &to) {  // another object with the same path comes first
        if (!to.written)
            throw FormatError(
                fmt::format("{}: another object has the path \"{}\", too; give it a unique name", asset_.place, path));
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

}  // namespace packing
