// Lightmaps: textures with precomputed lighting. All loaded scenes share one list, and renderers refer to their
// lightmap by its index in it.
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
    // Replaces the lightmaps of one scene, such as with darker ones at night. Those of other scenes stay.
    static void Set(const std::vector<Lightmap>& lightmaps, const Scene& scene);
    static void Clear();
    // Converts an index within the scene's own lightmaps to one in the common list. -1 stays -1.
    static int PlaceOf(int index, const Scene& scene);
    // Adds lightmaps and returns the index of the first one. The renderers of a scene that is added to others must add
    // this number to their own lightmap indices. The lightmaps are removed with `scene`; without a scene, they stay
    // until no scene is loaded.
    static int Append(const std::vector<Lightmap>& lightmaps, const Scene* scene = nullptr);
    static void ForgetUnloaded();
    static Texture* Color(int index);  // returns the lightmap's texture, or null if the index is invalid
    static inline LightmapMode mode = LightmapMode::NonDirectional;
    static inline uint64_t changes = 1;  // grows with every change of the list

private:
    static std::vector<Lightmap>& list();
};

// The lightmaps in a scene's file: {"lightmaps": {"maps": [{"color": "@light"}]}, "objects": [...]}. The indices of the
// renderers in that file refer to this list.
struct SceneLightmaps {
    LightmapMode mode = LightmapMode::NonDirectional;
    std::vector<Lightmap> maps;

    // Returns the lightmaps of a scene that is being loaded. Afterwards, `Place` moves them to the common list.
    static SceneLightmaps& Of(const Scene& scene);
    static void Place(Scene& scene);
};
BOOST_DESCRIBE_STRUCT(SceneLightmaps, (), (mode, maps))

}  // namespace engine
