// Computes values that an editor would store in a template or scene, and that the client only reads:
//
//     AttachmentBehavior                    its renderers and receivers of animation events, and whether it has
//                                           animations of its own; for skins also their bones
//     DynamicBone                           the points of a chain of swinging bones
//     SESceneCullGroupManager               groups of decoration that are switched off together
//     QuadTreeOnceBuilder                   a quadtree of the scenery that appears around the player
//     R4OGenerateGrassInstancingSystem      the map's grass as one file, which replaces the objects below its roots
//     R4OEffectCullGroupSphereManager       spheres with the map's particle effects, which pause while not visible
//     RefreshAllBodyPartsModuleConfigAsset  the masks of the attribute bits that it lists
//     ShaderLoader                          all shaders of its bundle
//
// Values that the author has written are kept. Components are recognised by name, so their classes needn't exist yet.
#pragma once

#include "engine/json/Json.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

void ComputeFields(std::vector<BundleSource>& bundles);

// Each function computes the missing members of one component class. `component` is on `object` and is changed.
void ComputeAttachment(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSkin(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSpringBones(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSpringPaths(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeCullGroups(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeRevealTree(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeGrass(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeEffectSpheres(SourceTree& tree, SourceObject& object, SourceComponent& component);

// Compute values of certain data assets. Others stay unchanged.
void ComputeAttributeMasks(PackedAsset& asset);
void ComputeShaderList(const BundleSource& bundle, PackedAsset& asset);

// Returns a record in the JSON format that the client reads.
template <class T>
boost::json::value ToValue(const T& record) {
    return engine::ParseJson(engine::WriteJson(record));
}

}  // namespace packing
