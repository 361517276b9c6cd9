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
    // Time limits the copies. A small count would keep a window waiting for a minute behind what a map and a fight
    // need, where drawing alone takes a quarter of a second.
    constexpr int copies = 16;
    std::vector<PerformanceSetting> tiers;
    for (const Tier& tier : {Tier{"slow", 0.5f, 2, 5}, {"fair", 0.8f, 2, 10}, {"smooth", 1, 4, 15}}) {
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
