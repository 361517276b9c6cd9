#include "sample/models/Steps.h"

#include "client/scene/groundevents/GroundEffects.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;

void WriteSteps(const fs::path& path, int side, Underfoot (*at)(float x, float z)) {
    std::vector<uint8_t> kinds;  // the kind of ground in each cell, column by column, as the client expects them
    for (int column = 0; column < side; ++column)
        for (int row = 0; row < side; ++row) kinds.push_back(uint8_t(at(float(column) + 0.5f, float(row) + 0.5f)));
    WriteGenerated(path,
                   fmt::format(R"({{"SceneSystem.SceneGroundEffectAsset": {{"groundTypeIndexs": [{}], )"
                               R"("groundEffects": ["@map/village.ab:StepsInGrass", "@map/village.ab:StepsOnPath", )"
                               R"("@map/village.ab:StepsOnWood"]}}}})",
                               fmt::join(kinds, ",")));
}

}  // namespace sample
