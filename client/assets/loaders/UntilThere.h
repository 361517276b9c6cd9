// For who does without some assets meanwhile: ends once one of them can be had. They are asked for again after a while,
// with growing pauses.
//
//     co_await UntilThere({AskFor<Material>("skins.ab"), AskFor<Template>("hats.ab")});
#pragma once

#include "client/assets/loaders/AssetLoader.h"
#include "client/frame/time/RealSeconds.h"

namespace client {

using AssetQuestion = std::function<void(std::function<void(bool isThere)> answer)>;

// Whether a bundle's main asset can be had.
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
