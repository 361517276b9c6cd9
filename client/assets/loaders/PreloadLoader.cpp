#include "client/assets/loaders/PreloadLoader.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/assets/loaders/CloneUtility.h"

namespace client {
namespace {

SceneObject& Place(const AssetbundleProp& prop, const Template& original, const AssetRefPtr& bundle) {
    SceneObject* root = prop.bootRoot.empty() ? nullptr : SceneObject::Find(prop.bootRoot);
    SceneObject& copy = CloneUtility::CloneGameObject(
        original.root(), bundle, {.parent = root ? &root->transform() : nullptr, .inactive = true});
    copy.SetName("[Preload]" + original.name());
    if (root) copy.transform().SetSiblingIndex(prop.siblingIndex);
    return copy;
}

}  // namespace

Sequence PreloadLoader::Load(AssetbundleProperty::List list) {
    // AssetLoader never calls back for entries without a bundle name
    std::erase_if(list, [](const AssetbundleProp& prop) { return prop.abname.empty(); });
    struct Arrivals {
        size_t missing;
        std::vector<Ref<SceneObject>> copies;
    };
    auto arrivals = std::make_shared<Arrivals>(Arrivals{list.size(), {}});
    const AssetLoadOptions options{eABLoadPriority::eVeryHigh, true};
    for (const AssetbundleProp& prop : list) {
        if (prop.IsGameObject())
            AssetLoader::LoadAssetAsGameObject(
                prop.abname, prop.assetName,
                [arrivals, prop](Template* original, const AssetRefPtr& bundle) {
                    --arrivals->missing;
                    if (original) arrivals->copies.push_back(&Place(prop, *original, bundle));
                },
                options);
        else if (prop.type == AssetbundleProp::eType::ObjectArray)
            AssetLoader::LoadAssetList<Asset>(prop.abname, [arrivals](auto&, auto&) { --arrivals->missing; });
        else
            AssetLoader::LoadAsset<Asset>(
                prop.abname, prop.assetName, [arrivals](Asset*, auto&) { --arrivals->missing; }, options);
    }
    co_await Until([arrivals] { return arrivals->missing == 0; });
    for (const Ref<SceneObject>& copy : arrivals->copies)
        if (copy) copy->SetActive(true);
}

}  // namespace client
