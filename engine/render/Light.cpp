/*
 * Keeps the list of enabled lights: enabling appends a light, disabling erases it.
 */
#include "engine/render/Light.h"

namespace engine {

static std::vector<Light*> lights;

const std::vector<Light*>& Light::all() {
    return lights;
}

void Light::OnEnable() {
    lights.push_back(this);
}
void Light::OnDisable() {
    std::erase(lights, this);
}

}  // namespace engine
