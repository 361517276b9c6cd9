// What a map brings in while one walks comes out of bundles that are there.
#include "client/scene/objects/SESceneData.h"
#include "engine/core/Errors.h"
#include "tools/packing/MapParts.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

void CheckSceneData(const std::vector<BundleSource>& bundles) {
    for (const BundleSource& bundle : bundles)
        for (const PackedAsset& asset : bundle.assets) {
            if (!IsSceneData(asset)) continue;
            const client::SESceneData data = ReadSceneData(asset);
            for (const auto* list : {&data.SceneEffectList, &data.SceneChunkList, &data.SceneAudioList})
                for (const client::SceneObjConfig& piece : *list) {
                    const std::string& source = piece.assetBundleName;
                    if (!source.empty() && std::ranges::find(bundles, source, &BundleSource::name) == bundles.end())
                        throw FormatError(fmt::format("{}: \"{}\" comes from \"{}\", which is no bundle",
                                                      PlaceOf(bundle, asset), piece.name, source));
                }
        }
}

}  // namespace packing
