// Light that was computed beforehand. One list serves all loaded scenes; renderers name their picture by its place.
#pragma once

#include "engine/render/Texture.h"

namespace engine {

struct Lightmap {
    Strong<Texture> color, direction, shadowMask;
};

enum class LightmapMode { NonDirectional = 0, CombinedDirectional = 1 };

class Lightmaps {
public:
    static const std::vector<Lightmap>& all() { return list(); }
    static void Set(std::vector<Lightmap> lightmaps);
    // Answers the place of the first one added: what an added scene's renderers must shift theirs by.
    static int Append(const std::vector<Lightmap>& lightmaps);
    static Texture* Color(int index);  // none without
    static inline LightmapMode mode = LightmapMode::NonDirectional;
    static inline uint64_t changes = 1;  // grows with every change of the list

private:
    static std::vector<Lightmap>& list();
};

}  // namespace engine
