// Scenes in bundles:
//
//     {"render": {"fog": true}, "objects": [{"name": "Ground"}, {"template": "@props.ab:Tree", "position": [3, 0, 5]}]}
//
// The objects are TreeReader.h's. The other members belong to the rooms that added them:
//
//     SceneFile::AddPart<RenderSettings>("render", &RenderSettings::Of);
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Scene.h"
#include "engine/core/Type.h"

namespace engine {

struct AssetFile;

class SceneFile {
public:
    // `of` answers what describes the scene; its saved fields are then read.
    template <class T>
    static void AddPart(std::string member, T& (*of)(const Scene&)) {
        AddPart(std::move(member), TypeOf<T>(), [of](const Scene& scene) -> void* { return &of(scene); });
    }
    // Makes all objects in the scene that is being loaded.
    static void Build(AssetFile& file);
    // Lets Scenes::Load find the scenes of open bundles.
    static void ServeFromBundles();

private:
    static void AddPart(std::string member, const Type& type, std::function<void*(const Scene&)> of);
};

}  // namespace engine
