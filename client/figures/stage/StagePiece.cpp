#include "client/figures/stage/StagePiece.h"

#include "client/assets/loaders/CloneUtility.h"

namespace client {

void StagePiece::Load(const std::string& bundle, Transform& parent, int layer, Placed placed) {
    Cancel();
    if (bundle.empty()) return;
    isLoading_ = true;
    loader_.LoadAssetAsGameObject(bundle, "",
                                  [this, below = Ref(&parent), layer, placed = std::move(placed)](Template* loaded) {
                                      isLoading_ = false;
                                      hasFailed_ = !loaded;
                                      if (!loaded || !below) return;
                                      Remove();
                                      // The clone needs its own reference to the bundle, because the next load releases
                                      // the loader's reference.
                                      SceneObject& copy = CloneUtility::CloneGameObject(
                                          loaded->root(), loader_.assetRef(), {.parent = below.get()});
                                      RendererUtils::InitRendererLayer(copy, layer);
                                      object_ = &copy;
                                      if (placed) placed(copy);
                                  },
                                  {eABLoadPriority::eBelowNormal, true});
}

void StagePiece::Cancel() {
    loader_.Cancel();
    isLoading_ = hasFailed_ = false;
}
void StagePiece::Remove() {
    if (object_) DestroyImmediate(*object_);
    object_ = nullptr;
}
void StagePiece::Unload() {
    isLoading_ = hasFailed_ = false;
    loader_.Clear();
    Remove();
}

}  // namespace client
