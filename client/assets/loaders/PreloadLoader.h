// Loads a list of assets ahead of their use. Copies of templates wake up when everything has arrived.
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
