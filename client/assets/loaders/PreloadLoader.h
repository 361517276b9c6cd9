// Loads a list of assets in advance. Templates are copied into the scene; the copies are activated when everything is
// loaded.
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
