// Chooses the lights for an image when there are more than shaders support: first directional lights, then point lights
// by their range in relation to their distance from the camera.
#include "engine/core/Transform.h"
#include "engine/render/Light.h"

namespace engine {

Light::Chosen Light::Choose(const Vec3& eye, int cullingMask) {
    Chosen best{};
    std::array<float, std::tuple_size_v<Chosen>> ranks{};
    size_t count = 0;
    for (const Light* light : all()) {
        if (light->intensity <= 0 || !(light->cullingMask & cullingMask)) continue;
        float rank = light->intensity + 1e6f;
        if (light->lightType == LightType::Point)
            rank = light->range / (1 + Distance(light->transform().position(), eye));
        if (count == best.size() && rank <= ranks.back()) continue;
        size_t place = count < best.size() ? count++ : count - 1;
        for (; place > 0 && ranks[place - 1] < rank; --place) {
            best[place] = best[place - 1];
            ranks[place] = ranks[place - 1];
        }
        best[place] = light;
        ranks[place] = rank;
    }
    return best;
}

}  // namespace engine
