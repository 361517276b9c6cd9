// Draws what a camera sees in as few calls as the order allows. Things that differ only in their place go out as
// instances of one: same mesh and lightmap, and their shader is told the same, whoever's material says it. Pieces of a
// static batch that lie beside each other go out as one range. Solid things come with the nearest of their kind, since
// the depth decides what is seen; blended ones only with neighbours, small ones of those whatever their shape.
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

    std::vector<Manner> manners_;      // of each entry of a run; without a look it goes alone
    std::vector<uint32_t> kindOf_;     // of each, too
    std::vector<Kind> kinds_;          // in the order of their first
    std::vector<uint32_t> places_;     // hashed: a kind's number + 1
    std::vector<Instance> instances_;  // kind by kind
    std::array<Known, 1024> sums_;     // of constants, by their stamps
    SmallMeshes small_;
    bool areSmall_ = false;  // of the run: neighbours with the same look, but other shapes
};

}  // namespace engine
