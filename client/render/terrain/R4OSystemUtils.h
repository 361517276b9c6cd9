// Assigns sorting orders to renderers, so that those with the same material are drawn one after another.
//
//     R4OSystemUtils::SetRendererSortingOrder(renderers, R4OSystemUtils::SortMode::BoundCenterY, false, -3000);
#pragma once

#include "client/Common.h"

namespace engine {
class Renderer;
class SceneObject;
}  // namespace engine

namespace client {

class R4OSystemUtils {
public:
    // Sorts by height, highest first: that of the object's position, of the centre of its bounds, or the lower of the
    // two.
    enum class SortMode { None = 0, PositionY = 1, BoundCenterY = 2, LowestY = 3 };
    using MaterialFound = std::function<void(int materialID, SceneObject& object)>;

    // Opaque materials get sorting orders from ten times `startIndex` on, cutout materials from 10 on, transparent ones
    // get 0. The index of the lightmap is added. Returns the number of different opaque materials.
    static int SetRendererSortingOrder(std::vector<Renderer*> renderers, SortMode sortMode, bool sortTerrain,
                                       int startIndex, const MaterialFound& onMaterialIDFound = nullptr);
    // Removes renderers without a material and moves terrain to the front.
    static void SortTerrain(std::vector<Renderer*>& renderers);
};

}  // namespace client
