#include "engine/render/Lightmaps.h"

#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

namespace engine {

std::vector<Lightmap>& Lightmaps::list() {
    static auto* list = new std::vector<Lightmap>;
    return *list;
}

void Lightmaps::Set(std::vector<Lightmap> lightmaps) {
    list() = std::move(lightmaps);
    ++changes;
}

int Lightmaps::Append(const std::vector<Lightmap>& lightmaps) {
    int first = int(list().size());
    list().insert(list().end(), lightmaps.begin(), lightmaps.end());
    ++changes;
    return first;
}

Texture* Lightmaps::Color(int index) {
    return index >= 0 && size_t(index) < list().size() ? list()[size_t(index)].color.get() : nullptr;
}

static std::map<const Scene*, SceneLightmaps>& arriving() {
    static auto* arriving = new std::map<const Scene*, SceneLightmaps>;
    return *arriving;
}

SceneLightmaps& SceneLightmaps::Of(const Scene& scene) {
    std::erase_if(arriving(), [&](const auto& each) { return each.first != &scene; });  // those that never came
    return arriving()[&scene];
}

void SceneLightmaps::Place(Scene& scene) {
    const SceneLightmaps own = std::move(arriving().extract(&scene).mapped());
    const int first = Lightmaps::Append(own.maps);
    Lightmaps::mode = own.mode;
    for (SceneObject* root : scene.roots())
        root->ForEachInTree([&](SceneObject& object) {
            for (Renderer* renderer : object.GetComponents<Renderer>())
                if (renderer->lightmapIndex() >= 0)
                    renderer->SetLightmap(renderer->lightmapIndex() + first, renderer->lightmapScaleOffset());
        });
}

}  // namespace engine
