// The assets that were loaded from bundles, and the removal of those that nobody needs any more.
//
//     Assets::UnloadUnreferenced();                            // at once
//     co_await Assets::UnloadInSteps([] { return 0.001; });    // during play: takes a millisecond of each frame
//
// Frees every asset that no Strong, no described field of a live component and no asset in use refers to. A plain Ref
// in a member that its class doesn't describe isn't seen, so hold by a Strong what has to stay.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Sequence.h"

namespace engine {

class Assets {
public:
    // The result of UnloadUnreferenced: the number of freed assets. Sequences can wait for it like for any other
    // operation, although the work is already done.
    struct Unloading {
        size_t count = 0;
        bool isDone() const { return true; }
    };
    static Unloading UnloadUnreferenced();
    // Frees the same assets as UnloadUnreferenced, but over many frames. References change in the meantime, so an asset
    // is freed only if two searches in a row found no reference to it, and if it wasn't asked for in between.
    static Sequence UnloadInSteps(std::function<double()> secondsOfThisFrame);
    // Makes every `UnloadInSteps` that is under way treat the asset as needed, with all that it refers to.
    static void NoteAskedFor(Asset& asset);

    // A setting that is stored, but has no effect yet.
    static inline int loadMemoryBudgetKB = 4096;
    // Takes over an asset whose bundle was closed with `UnloadAssets::No`, until nothing refers to it any more.
    static void Keep(Strong<Asset> asset);

private:
    static std::vector<Strong<Asset>*> Stored();
    static size_t LetGo(const std::function<bool(const Asset&)>& which);
};

}  // namespace engine
