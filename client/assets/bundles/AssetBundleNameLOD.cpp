#include "client/assets/bundles/AssetBundleNameLOD.h"

#include "client/frame/config/OptionInterface.h"
#include "engine/core/Log.h"

namespace client {
namespace {

// By which variants exist and how far the wanted quality lies below the highest: the nearest that is reduced at least
// as much, else the most reduced one.
constexpr int s_LODPostFix[8][4] = {{0, 0, 0, 0}, {0, 1, 1, 1}, {0, 2, 2, 2}, {0, 1, 2, 2},
                                    {0, 3, 3, 3}, {0, 1, 3, 3}, {0, 2, 3, 3}, {0, 1, 2, 3}};

std::string MakeAssetBundleNameLOD(const std::string& name, int variant) {
    return fmt::format("{}-lod{}.ab", std::string_view(name).substr(0, name.size() - std::min<size_t>(3, name.size())),
                       variant);
}

}  // namespace

void AssetBundleNameLOD::Initialize(const std::vector<std::string>& names) {
    s_LODLookup.clear();
    for (const std::string& name : names) s_LODLookup[name] = -1;
}

std::optional<int> AssetBundleNameLOD::VariantsOf(const std::string& name) {
    auto found = s_LODLookup.find(name);
    if (found == s_LODLookup.end()) {
        LogError("TryGetAssetBundleNameLODIndex Failed info NOT found : {}", name);
        return std::nullopt;
    }
    if (found->second < 0) {
        found->second = 0;
        for (int variant = 1; variant <= 3; ++variant)
            if (s_LODLookup.contains(MakeAssetBundleNameLOD(name, variant))) found->second |= 1 << (variant - 1);
    }
    return found->second;
}

std::string AssetBundleNameLOD::Choose(const std::string& name, int quality) {
    if (quality == MAX_QUALITY) return name;
    int variants = VariantsOf(name).value_or(0);
    if (variants == 0) return name;
    int distance = OptionInterface::qualitySettingsMaxLevel - quality;
    if (distance < 0) {
        LogError("LOD out of bound (1 - GetQualityLevel())={} , LOD.Length={}", distance, variants);
        return name;
    }
    int variant = s_LODPostFix[variants][std::min(distance, 3)];
    return variant == 0 ? name : MakeAssetBundleNameLOD(name, variant);
}

std::string AssetBundleNameLOD::GetAssetBundleNameLOD(const std::string& name, int quality) {
    return Choose(name, quality == NONE_QUALITY ? LOWEST_QUALITY : quality);
}
std::string AssetBundleNameLOD::GetMaterialAssetBundleNameLOD(const std::string& name, int quality) {
    return Choose(name, quality == NONE_QUALITY ? TOP_QUALITY : quality);
}
std::string AssetBundleNameLOD::GetEffectAssetBundleNameLOD(const std::string& name, int quality) {
    return quality == NONE_QUALITY ? "" : Choose(name, quality);
}

std::vector<std::string> AssetBundleNameLOD::GetAllVariants(const std::string& name) {
    const std::optional<int> variants = VariantsOf(name);
    if (!variants) return {};
    std::vector<std::string> names{name};
    for (int variant = 1; variant <= 3; ++variant)
        if (*variants & 1 << (variant - 1)) names.push_back(MakeAssetBundleNameLOD(name, variant));
    return names;
}

}  // namespace client
