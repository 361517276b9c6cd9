#include "engine/render/Quality.h"

namespace engine {
namespace {

std::array<QualityLevel, 4> levels{{
    {.name = "Lowest",
     .skinWeights = SkinQuality::Bone1,
     .textureLimit = 1,
     .anisotropicFiltering = false,
     .shadows = 0,
     .shadowDistance = 15,
     .lodBias = 0.25f},
    {.name = "Middle",
     .skinWeights = SkinQuality::Bone2,
     .anisotropicFiltering = false,
     .shadows = 1,
     .shadowDistance = 20,
     .lodBias = 0.7f},
    {.name = "High", .antiAliasing = 2, .shadows = 2, .shadowDistance = 40},
    {.name = "Highest",
     .antiAliasing = 4,
     .softParticles = true,
     .shadows = 2,
     .shadowResolution = 2,
     .shadowDistance = 70,
     .lodBias = 1.5f},
}};
int levelNow = 2;
QualityLevel& now() {
    static auto* now = new QualityLevel(levels[2]);
    return *now;
}

}  // namespace

std::vector<std::string> Quality::names() {
    std::vector<std::string> names;
    for (const QualityLevel& level : levels) names.push_back(level.name);
    return names;
}

void Quality::SetBones(int level, SkinQuality bones) {
    if (level < 0 || level >= int(levels.size())) return;
    levels[size_t(level)].skinWeights = bones;
    if (level == levelNow) now().skinWeights = bones;
}

int Quality::level() {
    return levelNow;
}
void Quality::SetLevel(int level) {
    levelNow = std::clamp(level, 0, int(levels.size()) - 1);
    now() = levels[size_t(levelNow)];
}
QualityLevel& Quality::current() {
    return now();
}

}  // namespace engine
