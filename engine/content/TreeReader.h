// Objects as text: the form of templates and scenes, pleasant to write by hand.
//
//     {
//       "name": "Lamp", "tag": "Untagged", "layer": 0, "active": true,
//       "position": [0, 2, 0], "rotation": [0, 90, 0], "scale": [1, 1, 1],
//       "components": {
//         "Light": {"range": 5, "color": [1, 0.9, 0.8]},
//         "Switch": {"enabled": false, "lights": [".", "Bulb", "/Room/Ceiling"], "click": "@sounds.ab:click"}
//       },
//       "children": [{"name": "Bulb"}, {"template": "@props.ab:Shade", "position": [0, 1, 0]}]
//     }
//
// Everything may be left out. A component's value is an object, or a list of them for several of a kind. An object that
// names a template begins as its copy; "components" then fills those it has and adds the others. Layers go by number or
// name, rotations are Euler degrees or four numbers.
//
// References: "." is the object that holds the component, "Bulb/Glow" looks below it, "../Door" beside it, "/Room/Door"
// from the top, "#id" is the object with that "id"; the field's class picks the component. "@name" or "@bundle.ab:name"
// is an asset; fields that hold only assets do without the "@", and may have one that nobody else needs in its place:
// {"Game.Shake": {"strength": 2}}.
//
// An unregistered class is logged once and its component left out.
#pragma once

#include "engine/content/AssetKinds.h"
#include "engine/core/TreeBuilder.h"
#include "engine/json/Records.h"

namespace engine {

// A misspelt member would be missed without a word. Told once; where the class has changed, old files go on without it.
void TellUnknownField(const JsonReader& in, std::string_view owner);
// Nor does anybody fill a set or a pair, which have no description.
void TellUndescribed(JsonReader& in, const Type& type);

// A reference with a number, where an object has several components of the field's class.
struct ObjectAddress {
    std::string object;
    int index = 0;
    BOOST_DESCRIBE_CLASS(ObjectAddress, (), (object, index), (), ())
};

class TreeReader : private JsonReferences {
public:
    // While it lives, trees get components of these kinds only: for tools that ask one thing of them.
    class Only {
    public:
        explicit Only(std::vector<const Type*> kinds);
        ~Only();
        Only(const Only&) = delete;
    };

    // `file` resolves references to assets.
    TreeReader(JsonReader& in, TreeBuilder& builder, AssetFile& file) : in_(in), builder_(builder), file_(file) {}

    // One object with all below it.
    SceneObject& ReadTree(Transform* parent = nullptr);
    // Fills the components, when all objects are there; or one after the other, until there is none left.
    void Fill();
    bool FillNext();
    // How many of them are filled, from 0 to 1.
    float filled() const { return bodies_.empty() ? 1 : float(next_) / float(bodies_.size()); }

private:
    struct Body {
        Component* component;
        std::string_view text;
    };

    void AddBody(SceneObject& object, const Type& type, size_t nth, std::string_view text);
    void Read(JsonReader& in, const Type& type, void* reference) override;
    bool ReadOther(JsonReader& in, const Type& type, void* object) override;
    void ReadUndescribed(JsonReader& in, const Type& type, void*) override { TellUndescribed(in, type); }
    SceneObject* FindObject(std::string_view path) const;

    JsonReader& in_;
    TreeBuilder& builder_;
    AssetFile& file_;
    std::vector<Body> bodies_;
    size_t next_ = 0;
    std::unordered_map<std::string, SceneObject*> byId_;
    Component* filling_ = nullptr;
};

// For what lies outside of any tree: only assets. One that nobody else needs may stand in its place, {"Game.Shake":
// {"name": "hard", "strength": 2}}; where its class is unknown, that is logged once and the place stays empty.
class AssetReferences : public JsonReferences {
public:
    explicit AssetReferences(AssetFile& file) : file_(file) {}
    void Read(JsonReader& in, const Type& type, void* reference) override;
    bool ReadOther(JsonReader& in, const Type& type, void* object) override;
    void ReadUndescribed(JsonReader& in, const Type& type, void*) override { TellUndescribed(in, type); }

private:
    void ReadInPlace(JsonReader& in, const Type& type, void* reference);

    AssetFile& file_;
    int inPlace_ = 0;
};

// A data asset: {"Game.SpriteAnimations": {"speed": 3}}.
Strong<Asset> ReadDataAsset(AssetFile& file);

}  // namespace engine
