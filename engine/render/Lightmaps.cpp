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

namespace {

// For each index of the list: the scene that owns the lightmap, and whether another scene may reuse the index.
// Lightmaps in use never move, since renderers store their indices.
struct Place {
    const Scene* scene = nullptr;
    bool isFree = false;
};
std::vector<Place>& places() {
    static auto* places = new std::vector<Place>;
    return *places;
}

bool IsLoaded(const Scene* scene) {
    return std::any_of(Scenes::all().begin(), Scenes::all().end(),
                       [&](const auto& each) { return each.get() == scene; });
}

}  // namespace

void Lightmaps::Clear() {
    list().clear();
    places().clear();
    ++changes;
}

static size_t FirstPlaceOf(const Scene& scene) {
    return size_t(
        std::find_if(places().begin(), places().end(), [&](const Place& place) { return place.scene == &scene; }) -
        places().begin());
}
int Lightmaps::PlaceOf(int index, const Scene& scene) {
    const size_t first = FirstPlaceOf(scene);
    return index < 0 || first == places().size() ? index : int(first) + index;
}

// Shifts the lightmap indices of a scene's renderers. These count from 0 until the scene's lightmaps are added to the
// common list.
static void ShiftRenderers(const Scene& scene, int first) {
    if (first == 0) return;
    for (SceneObject* root : scene.roots())
        root->ForEachInTree([&](SceneObject& object) {
            for (Renderer* renderer : object.GetComponents<Renderer>())
                if (renderer->lightmapIndex() >= 0)
                    renderer->SetLightmap(renderer->lightmapIndex() + first, renderer->lightmapScaleOffset());
        });
}

// Replaces the scene's lightmaps. If there are more than the scene was loaded with, the additional ones are dropped
// when another scene's lightmaps follow in the list; the scene's renderers don't use them anyway.
void Lightmaps::Set(const std::vector<Lightmap>& lightmaps, const Scene& scene) {
    const size_t first = FirstPlaceOf(scene);
    if (first == places().size()) {
        if (!lightmaps.empty()) ShiftRenderers(scene, Append(lightmaps, &scene));
        return;
    }
    size_t at = first;
    for (const Lightmap& each : lightmaps) {
        if (at == places().size()) {
            places().push_back({&scene, false});
            list().emplace_back();
        }
        if (places()[at].scene != &scene) break;
        list()[at++] = each;
    }
    for (; at < places().size() && places()[at].scene == &scene; ++at) list()[at] = {};
    ++changes;
}

int Lightmaps::Append(const std::vector<Lightmap>& lightmaps, const Scene* scene) {
    if (lightmaps.empty()) return int(list().size());
    const auto gap = std::search_n(places().begin(), places().end(), lightmaps.size(), true,
                                   [](const Place& place, bool isFree) { return place.isFree == isFree; });
    const auto first = size_t(gap - places().begin()), end = first + lightmaps.size();
    places().resize(std::max(places().size(), end));
    list().resize(places().size());
    std::fill_n(places().begin() + std::ptrdiff_t(first), lightmaps.size(), Place{scene, false});
    std::copy(lightmaps.begin(), lightmaps.end(), list().begin() + std::ptrdiff_t(first));
    ++changes;
    return int(first);
}

void Lightmaps::ForgetUnloaded() {
    if (Scenes::all().empty()) return Clear();
    for (size_t i = 0; i < places().size(); ++i) {
        if (!places()[i].scene || IsLoaded(places()[i].scene)) continue;
        places()[i] = {nullptr, true};
        list()[i] = {};
        ++changes;
    }
    while (!places().empty() && places().back().isFree) {
        places().pop_back();
        list().pop_back();
    }
}

Texture* Lightmaps::Color(int index) {
    return index >= 0 && size_t(index) < list().size() ? list()[size_t(index)].color.get() : nullptr;
}

static std::map<const Scene*, SceneLightmaps>& arriving() {
    static auto* arriving = new std::map<const Scene*, SceneLightmaps>;
    return *arriving;
}

SceneLightmaps& SceneLightmaps::Of(const Scene& scene) {
    // Drops scenes whose loading was never completed.
    std::erase_if(arriving(), [&](const auto& each) { return each.first != &scene; });
    return arriving()[&scene];
}

void SceneLightmaps::Place(Scene& scene) {
    const SceneLightmaps own = std::move(arriving().extract(&scene).mapped());
    Lightmaps::mode = own.mode;
    if (!own.maps.empty()) ShiftRenderers(scene, Lightmaps::Append(own.maps, &scene));
}

}  // namespace engine
