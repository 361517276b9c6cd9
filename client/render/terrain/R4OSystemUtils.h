// Gives renderers sorting orders, so that what shares a material is drawn one after the other.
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
    // Higher ones first: by their place, the middle of their bounds, or the lower of the two.
    enum class SortMode { None = 0, PositionY = 1, BoundCenterY = 2, LowestY = 3 };
    using MaterialFound = std::function<void(int materialID, SceneObject& object)>;

    // What is solid gets orders from ten times `startIndex` on, what is cut out from 10 on, what one sees through 0.
    // Lightmaps keep neighbours apart. Answers how many kinds of solid things there are.
    static int SetRendererSortingOrder(std::vector<Renderer*> renderers, SortMode sortMode, bool sortTerrain,
                                       int startIndex, const MaterialFound& onMaterialIDFound = nullptr);
    // Drops those without a material; the ground comes first.
    static void SortTerrain(std::vector<Renderer*>& renderers);
};

}  // namespace client
