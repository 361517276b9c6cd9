#include "engine/render/Lightmaps.h"

#include "engine/render/Material.h"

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

}  // namespace engine
