// What an editor works out when an author saves a template or scene, and the client only reads:
//
//     AttachmentBehavior                    its renderers, receivers of animation events, whether it moves by itself;
//                                           the bones of a skin
//     DynamicBone                           the chain of points that swings
//     SESceneCullGroupManager               decoration in groups that are switched off together
//     QuadTreeOnceBuilder                   where the scenery lies that appears around the player
//     R4OGenerateGrassInstancingSystem      the map's grass as one file, in place of the objects below its roots
//     R4OEffectCullGroupSphereManager       the map's particle effects in spheres, out of whose sight they rest
//     RefreshAllBodyPartsModuleConfigAsset  the masks of the attribute bits that it names
//     ShaderLoader                          all shaders of its bundle
//
// Members that the author wrote stay. A class here may come long before its component does: only names count.
#pragma once

#include "engine/json/Json.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

void ComputeFields(std::vector<BundleSource>& bundles);

// One for each kind. `component` lies on `object` and may be changed.
void ComputeAttachment(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSkin(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSpringBones(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeSpringPaths(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeCullGroups(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeRevealTree(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeGrass(SourceTree& tree, SourceObject& object, SourceComponent& component);
void ComputeEffectSpheres(SourceTree& tree, SourceObject& object, SourceComponent& component);

// Of the data assets that have some.
void ComputeAttributeMasks(PackedAsset& asset);
void ComputeShaderList(const BundleSource& bundle, PackedAsset& asset);

// A record as JSON, as the client reads it.
template <class T>
boost::json::value ToValue(const T& record) {
    return engine::ParseJson(engine::WriteJson(record));
}

}  // namespace packing
