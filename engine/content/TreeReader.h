// The text format of templates and scenes, which is easy to write by hand.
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
// All members are optional. The value of a component is an object, or a list of them for several components of the same
// class. An object that names a template starts as a copy of it; "components" then fills those that it has and adds the
// others. Layers are given by number or name, rotations by Euler angles in degrees or by four numbers.
//
// References: "." is the object that holds the component, "Bulb/Glow" looks below it, "../Door" beside it, "/Room/Door"
// from the top, and "#id" is the object with that "id"; the field's class selects the component. "@name" or
// "@bundle.ab:name" is an asset. Fields that hold only assets need no "@", and may contain an asset that is used
// nowhere else: {"Game.Shake": {"strength": 2}}.
//
// An unregistered class is logged once, and its component is left out.
#pragma once

#include "engine/content/AssetKinds.h"
#include "engine/core/TreeBuilder.h"
#include "engine/json/Records.h"

namespace engine {

// Logs a member that the class doesn't have, once for each name: it may be misspelt. Loading goes on without it, so
// that files for an older version of the class still work.
void TellUnknownField(const JsonReader& in, std::string_view owner);
// Logs a field that no file can fill, since its type, such as a set or a pair, has no description.
void TellUndescribed(JsonReader& in, const Type& type);

// A reference with an index, for objects that have several components of the field's class.
struct ObjectAddress {
    std::string object;
    int index = 0;
    BOOST_DESCRIBE_CLASS(ObjectAddress, (), (object, index), (), ())
};

class TreeReader : private JsonReferences {
public:
    // As long as an object of this class exists, trees are read with components of the given classes only. For tools
    // that need no others.
    class Only {
    public:
        explicit Only(std::vector<const Type*> kinds);
        ~Only();
        Only(const Only&) = delete;
    };

    // `file` resolves references to assets.
    TreeReader(JsonReader& in, TreeBuilder& builder, AssetFile& file) : in_(in), builder_(builder), file_(file) {}

    // Reads one object with all below it.
    SceneObject& ReadTree(Transform* parent = nullptr);
    // Fill the components' fields, once all objects exist. `Fill` handles all components, `FillNext` only the next one;
    // it returns false if there is none left.
    void Fill();
    bool FillNext();
    // Returns how many of the components are filled, from 0 to 1.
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

// References outside of any tree, which can only be assets. An asset that is used nowhere else may be written in the
// place of the reference: {"Game.Shake": {"name": "hard", "strength": 2}}. If its class is unknown, that is logged
// once, and the reference stays empty.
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

// Reads a data asset, such as {"Game.SpriteAnimations": {"speed": 3}}.
Strong<Asset> ReadDataAsset(AssetFile& file);

}  // namespace engine
