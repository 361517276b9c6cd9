// Named layers that decide what is drawn on top. They take precedence over the sorting orders of renderers and
// canvases.
#pragma once

#include "engine/Common.h"

namespace engine {

struct SortingLayer {
    const char* name;
    int id;
};

class SortingLayers {
public:
    // In drawing order, with their ids.
    static constexpr std::array<SortingLayer, 7> all{{{"UIBottom", 1},
                                                      {"CanvasBottom", 2},
                                                      {"FakeShadow", 3},
                                                      {"Default", 0},
                                                      {"HUD3D", 4},
                                                      {"HUD3D_1", 5},
                                                      {"HUD3D_2", 6}}};
    // Returns the id of a layer. Unknown names count as "Default".
    static int Id(std::string_view name) {
        return Find([&](const SortingLayer& layer) { return layer.name == name; }).id;
    }
    static const char* Name(int id) {
        return Find([&](const SortingLayer& layer) { return layer.id == id; }).name;
    }
    // Returns the layer's position in the drawing order.
    static int Place(int id) {
        return int(&Find([&](const SortingLayer& layer) { return layer.id == id; }) - all.data());
    }

private:
    template <class Test>
    static const SortingLayer& Find(Test test) {
        for (const SortingLayer& layer : all)
            if (test(layer)) return layer;
        return all[3];
    }
};

}  // namespace engine
