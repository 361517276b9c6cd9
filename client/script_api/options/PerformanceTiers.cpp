#include "client/script_api/options/PerformanceTiers.h"

#include "client/script_api/options/PerformanceSetting.h"
#include "engine/json/Records.h"

namespace client {

Bytes PerformanceTiers() {
    struct Tier {
        const char* name;
        float percent;
        int loads, copies, milliseconds;
    };
    std::vector<PerformanceSetting> tiers;
    for (const Tier& tier : {Tier{"slow", 0.5f, 1, 1, 5}, {"fair", 0.8f, 2, 2, 10}, {"smooth", 1, 4, 4, 15}}) {
        PerformanceSetting& made = tiers.emplace_back();
        made.name = tier.name;
        made.targetFrameRatePercent = tier.percent;
        made.loadSetting = {tier.loads, 64};
        made.poolSetting = made.gameObjectSetting = {64, 33, tier.copies, tier.milliseconds};
    }
    const std::string text = WriteJson<std::vector<PerformanceSetting>>(tiers);
    return Bytes(text.begin(), text.end());
}

}  // namespace client
