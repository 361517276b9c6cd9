// The objects of a template or scene as its author wrote them (engine/content/TreeReader.h), together with the objects
// of the templates that it uses. With it, the packer computes values that depend on several objects.
//
//     SourceTree tree(index, bundle, asset);
//     tree.ForEach([&](SourceObject& object) {
//         for (SourceComponent& lamp : object.components)
//             if (lamp.Is("Lamp") && !lamp.Find("bulb")) lamp.Set("bulb", tree.ReferenceTo(object, *bulb));
//     });
//     asset.bytes = tree.Write();
//
// Only members in this file can be set. What a template has added can only be changed in the template's own file.
#pragma once

#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "engine/math/Matrix4.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

struct SourceObject;

// Returns whether the asset is a template or a scene.
inline bool HasObjects(const PackedAsset& asset) {
    return asset.kind == "template" || asset.kind == "scene";
}

// A file that is part of a tree: its references are resolved with its own bundle and ids.
struct SourceFile {
    const BundleSource* bundle;
    std::map<std::string, SourceObject*, std::less<>> ids;
};

class SourceComponent {
public:
    std::string type;
    int number = 0;  // index among the object's components of this type

    bool IsNamed(std::string_view wanted) const;  // compares the full or the short name
    // returns whether the component's class is `wanted` or derives from it
    bool Is(std::string_view wanted) const;
    bool isWritable() const { return !layers_.empty() && layers_[0].writable; }

    // Returns the member from this file, otherwise from the object's template. Returns null if neither has it.
    const boost::json::value* Find(std::string_view member) const;
    const boost::json::value* FindOwn(std::string_view member) const;  // returns the member only if it is in this file
    template <class T>
    T Get(std::string_view member, T otherwise = {}) const {
        const boost::json::value* value = Find(member);
        return value ? engine::ReadJson<T>(engine::WriteJson(*value), member) : otherwise;
    }
    void Set(std::string_view member, boost::json::value value);
    // Sets the member unless it exists already.
    void SetMissing(std::string_view member, const std::function<boost::json::value()>& value) {
        if (!Find(member)) Set(member, value());
    }

private:
    friend class SourceTree;
    struct Layer {
        const boost::json::object* body;
        boost::json::object* writable;
        std::shared_ptr<SourceFile> file;
    };
    const Layer* LayerOf(std::string_view member) const;
    std::vector<Layer> layers_;  // the component's members in this file, then those in the templates
};

struct SourceObject {
    std::string name, tag;
    bool active = true;  // the object's own state, even if a parent is inactive
    engine::Vec3 position;
    engine::Quat rotation;
    engine::Vec3 scale = engine::Vec3::one;
    engine::Matrix4 world;
    SourceObject* parent = nullptr;
    std::vector<std::unique_ptr<SourceObject>> children;
    std::vector<SourceComponent> components;
    boost::json::object* written = nullptr;  // the object's JSON in this file; null if a template has added the object

    SourceComponent* Find(std::string_view type);
    // Returns whether all components have known classes. Those of the game's own program are unknown here.
    bool isKnown() const;
    bool MayHave(const engine::Type& component) const;
    // Calls `visit` for this object and everything below it, parents first. If it returns false, the objects below are
    // left out.
    void ForEach(const std::function<bool(SourceObject&)>& visit);
};

class SourceTree {
public:
    SourceTree(ContentIndex& index, const BundleSource& bundle, const PackedAsset& asset);

    void ForEach(const std::function<void(SourceObject&)>& visit);
    // Returns the object that a member refers to, or null if it doesn't exist. ResolveList does the same for each
    // element of a list.
    SourceObject* Resolve(SourceObject& from, const SourceComponent& component, std::string_view member) const;
    std::vector<SourceObject*> ResolveList(SourceObject& from, const SourceComponent& component,
                                           std::string_view member) const;
    SourceObject* Resolve(SourceObject& from, const SourceComponent& component, std::string_view member,
                          const boost::json::value& reference) const;
    ContentIndex::Found FindAsset(const SourceComponent& component, std::string_view member,
                                  std::string_view kind) const;
    // Returns a reference to `to`, written as in a component of `from`. `number` is the index among components of the
    // same type.
    boost::json::value ReferenceTo(SourceObject& from, SourceObject& to, int number = 0);

    // Returns the bounds of what the renderer draws. Without a mesh, they are a point at the object's position.
    engine::Bounds BoundsOf(const SourceObject& object, const SourceComponent& renderer) const;
    std::vector<std::string> BonesOf(const SourceComponent& skin) const;  // names of the bones of its mesh

    const std::string& name() const { return name_; }
    const BundleSource& bundle() const { return *file_->bundle; }
    ContentIndex& index() const { return index_; }
    // Removes an object and everything below it when the tree is written. Until then, others can still refer to it.
    void Remove(SourceObject& object);
    // Assets to be added to the same bundle.
    std::vector<PackedAsset> extraAssets;
    bool changed() const;
    engine::Bytes Write();
    // Returns whether all templates were found. If not, some objects are missing; CheckNamedAssets reports that.
    bool isWhole() const { return isWhole_; }

private:
    std::unique_ptr<SourceObject> ReadObject(const boost::json::object& text, boost::json::object* writable,
                                             SourceObject* parent, const std::shared_ptr<SourceFile>& file, int depth);
    std::unique_ptr<SourceObject> ReadTemplate(std::string_view reference, SourceObject* parent,
                                               const BundleSource& bundle, int depth);
    void DropRemoved(boost::json::value* objects);
    SourceObject* Follow(SourceObject& from, std::string_view path, const SourceFile& file) const;

    ContentIndex& index_;
    const PackedAsset& asset_;
    std::string name_;
    boost::json::value document_;
    std::shared_ptr<SourceFile> file_;
    std::vector<std::unique_ptr<SourceObject>> roots_;
    std::set<const boost::json::object*> removed_;
    bool isWhole_ = true;
};

}  // namespace packing
