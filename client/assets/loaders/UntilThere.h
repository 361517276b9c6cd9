// For who does without a bundle's main asset meanwhile: ends once it can be had. It is asked for again after a while,
// with growing pauses, as long as it is wanted.
//
//     co_await UntilThere<Material>("skins.ab", [self] { return !self.expired(); });
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/frame/time/RealSeconds.h"

namespace client {

template <class T>
Sequence UntilThere(std::string bundle, std::function<bool()> isWanted) {
    constexpr float firstPause = 5, longestPause = 80;  // seconds
    for (float pause = firstPause; isWanted(); pause = std::min(2 * pause, longestPause)) {
        co_await RealSeconds(pause);
        const auto isThere = std::make_shared<std::optional<bool>>();
        AssetLoader::LoadAsset<T>(
            bundle, "", [isThere](T* asset, const AssetRefPtr&) { *isThere = asset != nullptr; },
            {eABLoadPriority::eLow});
        co_await Until([isThere] { return isThere->has_value(); });
        if (**isThere) co_return;
    }
}

}  // namespace client
