#include "client/script_api/options/PerformanceTiers.h"

#include "client/script_api/options/PerformanceSetting.h"
#include "engine/json/Records.h"

namespace client {

Bytes PerformanceTiers() {
    struct Tier {
        const char* name;
        float percent;
        int loads, milliseconds;
    };
    // The largest number of objects instantiated in a frame. It is so high that usually the time limit applies first.
    // With a low number, a device that draws four frames per second could take a minute to open a window while it also
    // creates the objects of a map and a fight.
    constexpr int copies = 16;
    // The last tier applies at any higher frame rate. If no tier applied, a lower one would stay when the game has become
    // fast again.
    constexpr float any = 100;
    std::vector<PerformanceSetting> tiers;
    for (const Tier& tier : {Tier{"slow", 0.5f, 2, 5}, {"fair", 0.8f, 2, 10}, {"smooth", any, 4, 15}}) {
        PerformanceSetting& made = tiers.emplace_back();
        made.name = tier.name;
        made.targetFrameRatePercent = tier.percent;
        made.loadSetting = {tier.loads, 64};
        made.poolSetting = made.gameObjectSetting = {64, 33, copies, tier.milliseconds};
    }
    const std::string text = WriteJson<std::vector<PerformanceSetting>>(tiers);
    return Bytes(text.begin(), text.end());
}

}  // namespace client
