// A tree of objects to make copies of. It can be read like a live one, but no hook runs on it and no search finds it.
//
//     Template* lamp = bundle->Load<Template>("Lamp");
//     float range = lamp->root().GetComponent<Light>()->range;
//     SceneObject& live = Instantiate(*lamp, {.position = spot});
#pragma once

#include "engine/core/Instantiate.h"

namespace engine {

class JsonReader;
struct AssetFile;

class Template : public Asset {
public:
    explicit Template(SceneObject& root);  // takes over a tree that TreeBuilder has created without a scene
    ~Template() override;
    // Reads the text format that TreeReader.h describes.
    static Strong<Template> FromJson(std::string_view text, std::string_view name = "template");
    static Strong<Template> Read(JsonReader& in, AssetFile& file);
    // Returns the template that the object is a part of, or null for a live object.
    static Template* Of(const SceneObject& part);

    SceneObject& root() const;

    BOOST_DESCRIBE_CLASS(Template, (Asset), (), (), ())

protected:
    void Dispose() override;

private:
    SceneObject* root_;
};

inline SceneObject& Instantiate(const Template& original, const Placing& placing = {}) {
    return Instantiate(original.root(), placing);
}

}  // namespace engine
