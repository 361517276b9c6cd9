// Draws what a camera sees with as few draw calls as the order allows. Objects that differ only in their position are
// drawn as instances: they need the same mesh, the same lightmap and equal shader values, even if these come from
// different materials. Neighbouring pieces of a static batch are drawn as one range of indices. Opaque objects can be
// drawn in any order, since the depth buffer decides what is visible, so each is merged with the nearest one of its
// kind. Blended objects are merged only with their neighbours in the list; small ones even if their meshes differ (see
// SmallMeshes).
#pragma once

#include "engine/render/SmallMeshes.h"

namespace engine {

class DrawTogether {
public:
    using Entries = std::span<const DrawList::Entry>;
    void Draw(Painter& painter, Entries entries);

private:
    using Manner = Painter::Manner;
    struct Kind {
        const DrawBatch* first;
        const Manner* manner;
        uint32_t count = 0, filled = 0;
    };
    struct Known {
        uint64_t stamp = 0, sum = 0;
    };
    Entries TakeRun(Painter& painter, Entries& entries);
    void Sort(Entries run);
    uint32_t KindOf(const DrawBatch& batch, const Manner& manner);
    uint64_t SumOf(const Constants& constants);
    void FillInstances(Entries run);
    void DrawKinds(Painter& painter);

    std::vector<Manner> manners_;      // how each entry of the current run may be merged; null `look`: not at all
    std::vector<uint32_t> kindOf_;     // for each entry of the run, its index in `kinds_`
    std::vector<Kind> kinds_;          // groups of entries, each drawn in one call; in the order of their first entries
    std::vector<uint32_t> places_;     // hash table with indices into `kinds_`, plus 1; 0 is an empty slot
    std::vector<Instance> instances_;  // grouped by kind
    // cached hashes of shader constants, found by the stamp that changes with their values
    std::array<Known, 1024> sums_;
    SmallMeshes small_;
    bool areSmall_ = false;  // whether the run consists of small meshes that differ only in their shape
};

}  // namespace engine
