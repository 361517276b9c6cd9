#include "engine/render/RenderSettings.h"

#include "engine/core/Scene.h"
#include "engine/render/Material.h"

namespace engine {

static std::map<const Scene*, RenderSettings>& settings() {
    static auto* settings = new std::map<const Scene*, RenderSettings>;
    return *settings;
}

RenderSettings& RenderSettings::active() {
    return Of(Scenes::active());
}
RenderSettings& RenderSettings::Of(const Scene& scene) {
    return settings()[&scene];
}
void RenderSettings::ForgetUnloaded() {
    std::erase_if(settings(), [](const auto& each) {
        return each.first != Scenes::arriving() &&
               std::none_of(Scenes::all().begin(), Scenes::all().end(),
                            [&](const auto& scene) { return &*scene == each.first; });
    });
}
void RenderSettings::Reset() {
    settings().clear();
}

}  // namespace engine
