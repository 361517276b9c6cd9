#include "client/gui/widgets/TextComponentCache.h"

#include "engine/core/SceneObject.h"

namespace client {

TextComponentCache TextComponentCacheUtils::GetTextComponentCache(const Transform& childTransform) {
    const SceneObject& child = childTransform.sceneObject();
    if (Text* own = child.GetComponent<Text>()) return TextComponentCache::Get(own);
    if (TextMeshGraphic* own = child.GetComponent<TextMeshGraphic>()) return TextComponentCache::Get(own);
    if (Text* below = child.GetComponentInChildren<Text>(true)) return TextComponentCache::Get(below);
    if (TextMeshGraphic* below = child.GetComponentInChildren<TextMeshGraphic>(true))
        return TextComponentCache::Get(below);
    LogError("Unable to find any MaskableGraphic in {0} ", child.name());
    return TextComponentCache::Get();
}

}  // namespace client
