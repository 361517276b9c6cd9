// The assets that were taken from bundles, and what becomes of those nobody needs any more.
//
//     Assets::UnloadUnreferenced();
//
// Frees what no Strong, no described field of a live component and no asset in use refers to. A plain Ref in a member that
// its class doesn't describe is not seen: hold what has to stay by a Strong.
#pragma once

#include "engine/core/Asset.h"

namespace engine {

class Assets {
public:
    // Answers how many went.
    static size_t UnloadUnreferenced();
    // Of a bundle that was closed without them.
    static void Keep(Strong<Asset> asset);
};

}  // namespace engine
