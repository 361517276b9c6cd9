// Loads a list of assets in advance. Copies of templates are activated when everything is loaded.
//
//     co_await PreloadLoader::Load(AssetbundleProperty::Instance().ImportentAssetBundlePreloadList);
#pragma once

#include "client/assets/bundles/AssetbundleProperty.h"
#include "engine/core/Sequence.h"

namespace client {

class PreloadLoader {
public:
    static Sequence Load(AssetbundleProperty::List list);
};

}  // namespace client
