// Waits until an asset that couldn't be loaded becomes available, for callers that go on without it meanwhile. Tries to
// load the assets again and again, with increasing pauses, and ends as soon as one of them can be loaded.
//
//     co_await UntilThere({AskFor<Material>("skins.ab"), AskFor<Template>("hats.ab")});
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/frame/time/RealSeconds.h"

namespace client {

using AssetQuestion = std::function<void(std::function<void(bool isThere)> answer)>;

// Checks whether the main asset of a bundle can be loaded.
template <class T>
AssetQuestion AskFor(std::string bundle) {
    return [bundle = std::move(bundle)](std::function<void(bool)> answer) {
        AssetLoader::LoadAsset<T>(
            bundle, "", [answer = std::move(answer)](T* asset, const AssetRefPtr&) { answer(asset != nullptr); },
            {eABLoadPriority::eLow});
    };
}

inline Sequence UntilThere(std::vector<AssetQuestion> questions) {
    constexpr float firstPause = 5, longestPause = 80;  // seconds
    for (float pause = firstPause;; pause = std::min(2 * pause, longestPause)) {
        co_await RealSeconds(pause);
        for (const AssetQuestion& ask : questions) {
            const auto isThere = std::make_shared<std::optional<bool>>();
            ask([isThere](bool answer) { *isThere = answer; });
            co_await Until([isThere] { return isThere->has_value(); });
            if (**isThere) co_return;
        }
    }
}

}  // namespace client
