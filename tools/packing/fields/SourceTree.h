// The objects of a template or scene as their author wrote them (engine/content/TreeReader.h), with all that the
// templates in it bring along, so that the packer can work out what depends on several of them.
//
//     SourceTree tree(index, bundle, asset);
//     tree.ForEach([&](SourceObject& object) {
//         for (SourceComponent& lamp : object.components)
//             if (lamp.Is("Lamp") && !lamp.Find("bulb")) lamp.Set("bulb", tree.ReferenceTo(object, *bulb));
//     });
//     asset.bytes = tree.Write();
//
// Only what this file wrote down can be set: what came with a template is that template's matter.
#pragma once

#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "engine/math/Matrix4.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

struct SourceObject;

// Whether it is a template or a scene.
inline bool HasObjects(const PackedAsset& asset) {
    return asset.kind == "template" || asset.kind == "scene";
}

// One file that took part in a tree: what its references mean.
struct SourceFile {
    const BundleSource* bundle;
    std::map<std::string, SourceObject*, std::less<>> ids;
};

class SourceComponent {
public:
    std::string type;
    int number = 0;  // among those of its type on the object

    bool IsNamed(std::string_view wanted) const;  // by full or short name
    bool Is(std::string_view wanted) const;       // or of a registered class that derives from it
    bool isWritable() const { return !layers_.empty() && layers_[0].writable; }

    // The member as this file has it, else as the object's template does.
    const boost::json::value* Find(std::string_view member) const;
    const boost::json::value* FindOwn(std::string_view member) const;  // that this very file has
    template <class T>
    T Get(std::string_view member, T otherwise = {}) const {
        const boost::json::value* value = Find(member);
        return value ? engine::ReadJson<T>(engine::WriteJson(*value), member) : otherwise;
    }
    void Set(std::string_view member, boost::json::value value);
    // What the author wrote stays.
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
    std::vector<Layer> layers_;  // this file's first
};

struct SourceObject {
    std::string name, tag;
    bool active = true;  // by itself
    engine::Vec3 position;
    engine::Quat rotation;
    engine::Vec3 scale = engine::Vec3::one;
    engine::Matrix4 world;
    SourceObject* parent = nullptr;
    std::vector<std::unique_ptr<SourceObject>> children;
    std::vector<SourceComponent> components;
    boost::json::object* written = nullptr;  // none for what a template brought along

    SourceComponent* Find(std::string_view type);
    // False when a component is the game's own, of which nobody here knows what it is.
    bool isKnown() const;
    bool MayHave(const engine::Type& component) const;
    // This one and all below it, parents first, until `visit` answers false, which leaves out what lies below.
    void ForEach(const std::function<bool(SourceObject&)>& visit);
};

class SourceTree {
public:
    SourceTree(ContentIndex& index, const BundleSource& bundle, const PackedAsset& asset);

    void ForEach(const std::function<void(SourceObject&)>& visit);
    // The objects that a member names, also inside lists and records of it: none for a reference that leads nowhere.
    SourceObject* Resolve(SourceObject& from, const SourceComponent& component, std::string_view member) const;
    std::vector<SourceObject*> ResolveList(SourceObject& from, const SourceComponent& component,
                                           std::string_view member) const;
    SourceObject* Resolve(SourceObject& from, const SourceComponent& component, std::string_view member,
                          const boost::json::value& reference) const;
    ContentIndex::Found FindAsset(const SourceComponent& component, std::string_view member,
                                  std::string_view kind) const;
    // As a component of `from` would write it. `number` chooses among several components of a kind.
    boost::json::value ReferenceTo(SourceObject& from, SourceObject& to, int number = 0);

    // Where it can't say: a point where it stands.
    engine::Bounds BoundsOf(const SourceObject& object, const SourceComponent& renderer) const;
    std::vector<std::string> BonesOf(const SourceComponent& skin) const;  // of its mesh

    const std::string& name() const { return name_; }
    const BundleSource& bundle() const { return *file_->bundle; }
    ContentIndex& index() const { return index_; }
    // With all below it; it stays visible to others until the tree is written.
    void Remove(SourceObject& object);
    // Goes into the same bundle.
    std::vector<PackedAsset> extraAssets;
    bool changed() const;
    engine::Bytes Write();
    // False when one of its templates is missing, which CheckNamedAssets tells: what that would bring isn't here.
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
