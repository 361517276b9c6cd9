// Copies scene objects, and keeps the bundle of the original loaded as long as the copy exists.
//
//     SceneObject& lamp = CloneUtility::CloneGameObject(lampTemplate->root(), bundle, {.parent = &room.transform()});
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "client/assets/pools/RendererUtils.h"
#include "client/common/AssetUtils.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"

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
    // Copies a scene object and puts all renderers of the copy on one render layer.
    static SceneObject& CloneGameObject(const SceneObject& original, const Placing& placing, int renderLayer) {
        SceneObject& copy = CloneGameObject(original, nullptr, placing);
        RendererUtils::InitRendererLayer(copy, renderLayer);
        return copy;
    }
    static void Attach(SceneObject& copy, const AssetRefPtr& assetRef) {
        if (copy.GetComponent<AssetRefHolderBrisk>())
            LogError("component = AssetRefHolderBrisk should be attached in runtime gameObject = {}", copy.name());
        copy.GetOrAddComponent<AssetRefHolderBrisk>().SetAssetRef(assetRef);
    }
    // Returns a pointer to the template itself, not to a copy. The pointer keeps the bundle loaded, for scripts, which
    // can't hold bundles.
    static std::shared_ptr<Template> WithBundle(Template* original, const AssetRefPtr& assetRef) {
        if (!original) return nullptr;
        return {original, [held = Strong(original), assetRef](Template*) { ReleaseLater(assetRef); }};
    }
};

}  // namespace client
