// Chooses the reduced variant of a bundle that is loaded at a low quality level.
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Log.h"

namespace client {
namespace {

// The first index is a bit mask of the variants that exist (see `Variants::present`), the second says by how many
// levels the quality is below the highest. The value is the number of the variant to load: the nearest one that is
// reduced at least as much, otherwise the most reduced one.
constexpr int s_LODPostFix[8][4] = {{0, 0, 0, 0}, {0, 1, 1, 1}, {0, 2, 2, 2}, {0, 1, 2, 2},
                                    {0, 3, 3, 3}, {0, 1, 3, 3}, {0, 2, 3, 3}, {0, 1, 2, 3}};

std::string MakeAssetBundleNameLOD(const std::string& name, int variant) {
    return fmt::format("{}-lod{}.ab", std::string_view(name).substr(0, name.size() - std::min<size_t>(3, name.size())),
                       variant);
}

}  // namespace

void AssetBundleNameLOD::Initialize(const std::vector<std::string>& names) {
    s_LODLookup.clear();
    for (const std::string& name : names) s_LODLookup[name];
}

const AssetBundleNameLOD::Variants* AssetBundleNameLOD::VariantsOf(const std::string& name) {
    auto found = s_LODLookup.find(name);
    if (found == s_LODLookup.end()) {
        LogError("TryGetAssetBundleNameLODIndex Failed info NOT found : {}", name);
        return nullptr;
    }
    Variants& variants = found->second;
    if (variants.present >= 0) return &variants;
    variants.present = 0;
    for (int number = 1; number <= 3; ++number) {
        const auto reduced = s_LODLookup.find(MakeAssetBundleNameLOD(name, number));
        if (reduced == s_LODLookup.end()) continue;
        variants.present |= 1 << (number - 1);
        variants.names[size_t(number)] = &reduced->first;
    }
    return &variants;
}

const std::string& AssetBundleNameLOD::Choose(const std::string& name, int quality) {
    const Variants* variants = quality == MAX_QUALITY ? nullptr : VariantsOf(name);
    if (!variants || variants->present == 0) return name;
    const int distance = OptionInterface::qualitySettingsMaxLevel - quality;
    if (distance < 0) {
        LogError("LOD out of bound (1 - GetQualityLevel())={} , LOD.Length={}", distance, variants->present);
        return name;
    }
    const int variant = s_LODPostFix[variants->present][std::min(distance, 3)];
    return variant == 0 ? name : *variants->names[size_t(variant)];
}

const std::string& AssetBundleNameLOD::GetAssetBundleNameLOD(const std::string& name, int quality) {
    return Choose(name, quality == NONE_QUALITY ? OptionInterface::qualitySettingsMaxLevel : quality);
}
const std::string& AssetBundleNameLOD::GetMaterialAssetBundleNameLOD(const std::string& name, int quality) {
    return Choose(name, quality == NONE_QUALITY ? 0 : quality);
}
const std::string& AssetBundleNameLOD::GetEffectAssetBundleNameLOD(const std::string& name, int quality) {
    static const std::string none;
    return quality == NONE_QUALITY ? none : Choose(name, quality);
}

std::vector<std::string> AssetBundleNameLOD::GetAllVariants(const std::string& name) {
    const Variants* variants = VariantsOf(name);
    if (!variants) return {};
    std::vector<std::string> names{name};
    for (const std::string* each : variants->names)
        if (each) names.push_back(*each);
    return names;
}

}  // namespace client
