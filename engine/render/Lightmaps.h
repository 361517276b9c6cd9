// Light that was computed beforehand. One list serves all loaded scenes; renderers name their picture by its place.
#pragma once

#include "engine/render/Texture.h"

namespace engine {

class Scene;

struct Lightmap {
    Strong<Texture> color, direction, shadowMask;
};
BOOST_DESCRIBE_STRUCT(Lightmap, (), (color, direction, shadowMask))

enum class LightmapMode { NonDirectional = 0, CombinedDirectional = 1 };
BOOST_DESCRIBE_ENUM(LightmapMode, NonDirectional, CombinedDirectional)

class Lightmaps {
public:
    static const std::vector<Lightmap>& all() { return list(); }
    // In place of those that a scene has, as by night; the others' stay.
    static void Set(const std::vector<Lightmap>& lightmaps, const Scene& scene);
    static void Clear();
    // Where a scene's own stands, counted within the scene. -1 stays -1.
    static int PlaceOf(int index, const Scene& scene);
    // Answers the place of the first one added: what an added scene's renderers must shift theirs by. They go with
    // their scene; without one they stay until all scenes have gone.
    static int Append(const std::vector<Lightmap>& lightmaps, const Scene* scene = nullptr);
    static void ForgetUnloaded();
    static Texture* Color(int index);  // none without
    static inline LightmapMode mode = LightmapMode::NonDirectional;
    static inline uint64_t changes = 1;  // grows with every change of the list

private:
    static std::vector<Lightmap>& list();
};

// What a scene's file brings: {"lightmaps": {"maps": [{"color": "@light"}]}, "objects": [...]}. Its renderers count
// from its own first picture.
struct SceneLightmaps {
    LightmapMode mode = LightmapMode::NonDirectional;
    std::vector<Lightmap> maps;

    static SceneLightmaps& Of(const Scene& scene);  // until the scene lives
    static void Place(Scene& scene);
};
BOOST_DESCRIBE_STRUCT(SceneLightmaps, (), (mode, maps))

}  // namespace engine
