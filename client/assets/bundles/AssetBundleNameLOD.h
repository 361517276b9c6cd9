// Chooses the variant of a bundle for a quality level. Bundles can have up to three reduced variants: "tree.ab" with
// "tree-lod1.ab" to "tree-lod3.ab".
//
//     AssetBundleNameLOD::Instance().Initialize(allBundleNames);
//     std::string mesh = AssetBundleNameLOD::Instance().GetAssetBundleNameLOD("model/tree.ab", quality);
//
// An unknown name is logged and returned unchanged. The returned references are the given name or a stored one.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class AssetBundleNameLOD : public Singleton<AssetBundleNameLOD> {
public:
    // Quality levels run from 0, the most reduced bundle, to OptionInterface::qualitySettingsMaxLevel, the unreduced one.
    // MAX_QUALITY always stands for the unreduced one.
    static constexpr int NONE_QUALITY = -1, MAX_QUALITY = -255;
    // Returns the level of an effect for which data or a script gives none.
    static int MaxIfNone(int quality) { return quality == NONE_QUALITY ? MAX_QUALITY : quality; }

    void Initialize(const std::vector<std::string>& names);

    // Return the name of the bundle to load at a quality level. NONE_QUALITY means the unreduced bundle for models, the
    // most reduced one for materials, and no bundle for effects.
    const std::string& GetAssetBundleNameLOD(const std::string& name, int quality);
    const std::string& GetMaterialAssetBundleNameLOD(const std::string& name, int quality);
    // Returns the name of the effect's bundle for this quality level. An empty name means that the effect isn't loaded.
    const std::string& GetEffectAssetBundleNameLOD(const std::string& name, int quality);
    static int GetOverrideEffectQuality(int main, int overriding) {
        return main >= 0 && overriding >= 0 && main < overriding ? main : overriding;
    }

    // Returns the name and its existing variants; empty if the name is unknown.
    std::vector<std::string> GetAllVariants(const std::string& name);

private:
    struct Variants {
        int present = -1;                           // bit k-1: variant k exists; -1: not determined yet
        std::array<const std::string*, 4> names{};  // index: number of the variant
    };
    const std::string& Choose(const std::string& name, int quality);
    // Returns the existing variants of a bundle, or null if the name is unknown.
    const Variants* VariantsOf(const std::string& name);

    std::unordered_map<std::string, Variants> s_LODLookup;
};

}  // namespace client
