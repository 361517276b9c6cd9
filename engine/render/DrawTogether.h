// Draws what a camera sees in as few calls as the order allows. Things that differ only in their place (same mesh,
// material and lightmap, no values of their own) go out as instances of one, pieces of a static batch that lie beside
// each other as one range. Solid things come with the nearest of their kind, since the depth decides what is seen;
// blended ones only with neighbours.
#pragma once

#include "engine/render/Painter.h"

namespace engine {

class DrawTogether {
public:
    using Entries = std::span<const DrawList::Entry>;
    void Draw(Painter& painter, Entries entries);

private:
    struct Kind {
        const DrawBatch* first;
        uint32_t count = 0, filled = 0;
    };
    Entries TakeRun(Painter& painter, Entries& entries);
    void Sort(Entries run);
    uint32_t KindOf(const DrawBatch& batch);
    void FillInstances(Entries run);
    void DrawKinds(Painter& painter);

    std::vector<bool> joins_;          // of each entry of a run: whether it may be an instance
    std::vector<uint32_t> kindOf_;     // of each, too
    std::vector<Kind> kinds_;          // in the order of their first
    std::vector<uint32_t> places_;     // hashed: a kind's number + 1
    std::vector<Instance> instances_;  // kind by kind
};

}  // namespace engine
