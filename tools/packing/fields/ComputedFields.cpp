/*
 * Runs the matching computations over the components of every asset that mentions one, and gathers
 * the rewritten assets. Each asset gets its own SourceTree, while one ContentIndex over all
 * bundles is shared. Nothing from the trees is stored until the last asset has been read.
 */
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;

namespace {

constexpr struct {
    const char* component;
    void (*compute)(SourceTree&, SourceObject&, SourceComponent&);
} passes[] = {
    {"AttachmentBehavior", ComputeAttachment},
    {"AttachmentSkinBehavior", ComputeSkin},
    {"DynamicBone", ComputeSpringBones},
    {"DynamicBoneInclusion", ComputeSpringPaths},
    {"SESceneCullGroupManager", ComputeCullGroups},
    {"QuadTreeOnceBuilder", ComputeRevealTree},
    {"QuadTreeOnceBuilderBehaviour", ComputeRevealTree},
    {"R4OGenerateGrassInstancingSystem", ComputeGrass},
    {"R4OEffectCullGroupSphereManager", ComputeEffectSpheres},
};

// A cheap search that spares building a tree. It may let too much through, as "DynamicBone" is
// also found in "DynamicBoneInclusion"; IsNamed decides later.
bool Concerns(const PackedAsset& asset) {
    if (!HasObjects(asset)) return false;
    return std::any_of(std::begin(passes), std::end(passes),
                       [&](auto& pass) { return AsText(asset.bytes).find(pass.component) != std::string_view::npos; });
}

}  // namespace

void ComputeFields(std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    // Results are stored at the end, so that all values are computed from what the authors wrote.
    struct Result {
        BundleSource& bundle;
        PackedAsset& asset;
        Bytes bytes;
        std::vector<PackedAsset> extraAssets;
    };
    std::vector<Result> results;
    ForEachAsset(bundles, [&](BundleSource& bundle, PackedAsset& asset) {
        // Changes the asset's bytes at once, unlike the passes below.
        ComputeAttributeMasks(asset);
        ComputeShaderList(bundle, asset);
        if (!Concerns(asset)) return;
        SourceTree tree(index, bundle, asset);
        tree.ForEach([&](SourceObject& object) {
            for (SourceComponent& component : object.components)
                for (auto& pass : passes)
                    if (component.isWritable() && component.IsNamed(pass.component))
                        pass.compute(tree, object, component);
        });
        // Braces evaluate from left to right, so Write() is done before extraAssets is moved away.
        if (tree.changed()) results.push_back({bundle, asset, tree.Write(), std::move(tree.extraAssets)});
    });
    for (Result& result : results) result.asset.bytes = std::move(result.bytes);
    // Needs its own loop after the bytes are stored: growing bundle.assets may invalidate the
    // asset references in the results.
    for (Result& result : results)
        std::move(result.extraAssets.begin(), result.extraAssets.end(), std::back_inserter(result.bundle.assets));
}

}  // namespace packing
