// The assets that were taken from bundles, and what becomes of those nobody needs any more.
//
//     Assets::UnloadUnreferenced();                            // at once
//     co_await Assets::UnloadInSteps([] { return 0.001; });    // while somebody plays, so long in each frame
//
// Frees what no Strong, no described field of a live component and no asset in use refers to. A plain Ref in a member
// that its class doesn't describe is not seen: hold what has to stay by a Strong.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Sequence.h"

namespace engine {

class Assets {
public:
    // Waitable like every operation of the engine, though it has done its work already.
    struct Unloading {
        size_t count = 0;
        bool isDone() const { return true; }
    };
    static Unloading UnloadUnreferenced();
    // Looks through all that lives a little in each frame. References change meanwhile: what goes was needed by nobody in
    // two rounds, and asked for by nobody.
    static Sequence UnloadInSteps(std::function<double()> secondsOfThisFrame);
    // It is needed from now on, with all that it refers to.
    static void NoteAskedFor(Asset& asset);

    // Wishes that are kept and not yet followed.
    static inline int loadMemoryBudgetKB = 4096;
    static inline int backgroundLoadingPriority = 2;  // 0 low, 1 below normal, 2 normal, 4 high
    // Of a bundle that was closed without them.
    static void Keep(Strong<Asset> asset);

private:
    static std::vector<Strong<Asset>*> Stored();
    static size_t LetGo(const std::function<bool(const Asset&)>& which);
};

}  // namespace engine
