// Bundles may have up to three reduced variants: "tree.ab" beside "tree-lod1.ab" to "tree-lod3.ab". Chooses the one to
// load for a quality level.
//
//     AssetBundleNameLOD::Instance().Initialize(allBundleNames);
//     std::string mesh = AssetBundleNameLOD::Instance().GetAssetBundleNameLOD("model/tree.ab", quality);
//
// A name that nobody knows is logged and used as it is. Answers are the given name or one that stays.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class AssetBundleNameLOD : public Singleton<AssetBundleNameLOD> {
public:
    static constexpr int NONE_QUALITY = -1, MAX_QUALITY = -255, TOP_QUALITY = 0, LOWEST_QUALITY = 3;
    static constexpr int USE_QUALITY_SETTING_VALUE = 0;

    void Initialize(const std::vector<std::string>& names);

    // NONE_QUALITY stands for the lowest with models, the top with materials, and no bundle at all with effects.
    const std::string& GetAssetBundleNameLOD(const std::string& name, int quality);
    const std::string& GetMaterialAssetBundleNameLOD(const std::string& name, int quality);
    const std::string& GetEffectAssetBundleNameLOD(const std::string& name, int quality);  // empty: none
    static int GetOverrideEffectQuality(int main, int overriding) {
        return main >= 0 && overriding >= 0 && main < overriding ? main : overriding;
    }

    // The name and those of its variants that exist; empty for an unknown one.
    std::vector<std::string> GetAllVariants(const std::string& name);

private:
    struct Variants {
        int present = -1;                           // bit k-1: variant k; -1: not looked for yet
        std::array<const std::string*, 4> names{};  // by number
    };
    const std::string& Choose(const std::string& name, int quality);
    // None for an unknown name.
    const Variants* VariantsOf(const std::string& name);

    std::unordered_map<std::string, Variants> s_LODLookup;
};

}  // namespace client
