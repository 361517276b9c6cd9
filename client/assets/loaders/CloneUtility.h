// Copies that keep the bundle of their original open as long as they live.
//
//     SceneObject& lamp = CloneUtility::CloneGameObject(lamp->root(), bundle, {.parent = &room.transform()});
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/common/AssetUtils.h"
#include "engine/core/Instantiate.h"

namespace client {

class CloneUtility {
public:
    static SceneObject& CloneGameObject(const SceneObject& original, const AssetRefPtr& assetRef = nullptr,
                                        const Placing& placing = {}) {
        AssetUtils::MarkInstantiate();
        SceneObject& copy = Instantiate(original, placing);
        if (assetRef) Attach(copy, assetRef);
        return copy;
    }
    static void Attach(SceneObject& copy, const AssetRefPtr& assetRef) {
        copy.GetOrAddComponent<AssetRefHolderBrisk>().SetAssetRef(assetRef);
    }
};

}  // namespace client
