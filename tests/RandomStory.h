// Finds faults that only a combination of actions causes: plays random stories until one fails, then leaves out steps for as
// long as the story still fails. Returns the error text of the shortest one, or "" if none has failed.
//
// A story is a list of seeds, one for each step, so that leaving out a step doesn't change the others. The function that
// plays it has to start afresh in each call. It returns "" or an error text that names the steps.
//
//     EXPECT_EQ(ShortestFailure({.seed = 7, .stories = 100, .steps = 6}, [](const RandomStory& story) {
//         Door door;
//         std::string told;
//         for (uint64_t seed : story) {
//             Random chance(seed);
//             const auto& [name, act] = actions[size_t(chance.Range(0, int(actions.size())))];
//             act(door, chance);
//             told += name + ", "s;
//         }
//         return door.Close() ? "" : told + "then the door stays open";
//     }), "");
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/math/Random.h"

using RandomStory = std::vector<uint64_t>;

struct RandomStories {
    uint64_t seed = 1;
    int stories = 100;
    int steps = 6;  // at most, in each story
};

inline std::string ShortestFailure(RandomStories wanted, const std::function<std::string(const RandomStory&)>& play) {
    engine::Random chance(wanted.seed);
    RandomStory story;
    std::string failure;
    for (int i = 0; i < wanted.stories && failure.empty(); ++i) {
        story.resize(size_t(chance.Range(1, wanted.steps + 1)));
        for (uint64_t& step : story) step = chance.Next();
        failure = play(story);
    }
    if (failure.empty()) return failure;
    // Leaves out long parts first, single steps last, and starts again after each success.
    for (size_t part = story.size(); part > 0; part /= 2) {
        for (size_t at = 0; at + part <= story.size();) {
            RandomStory shorter = story;
            shorter.erase(shorter.begin() + std::ptrdiff_t(at), shorter.begin() + std::ptrdiff_t(at + part));
            const std::string same = play(shorter);
            if (same.empty()) {
                at += part;
                continue;
            }
            story = shorter;
            failure = same;
            at = 0;
        }
    }
    return failure;
}
