// The numbers and masks of the layers that the client uses by name.
#pragma once

#include "client/Common.h"

namespace client {

class SceneDefault {
public:
    static constexpr int LAYER_DEFAULT = 0;
    static inline int LAYER_SCENE_INVISIBLE = 6;
    static inline int LAYER_WALL = 7;
    static inline int LAYER_NAV = 9;  // walkable ground
    static inline int LAYER_ACTOR = 10;
    static inline int LAYER_SHADOWCAST = 13;
    static inline int LAYER_3DGUI = 22;
    static inline int LAYER_UI3D_SHOWCASE0 = 23;
    static inline int LAYER_UI3D_SHOWCASE1 = 24;
    static inline int LAYER_UI3D_SHOWCASE2 = 25;
    static inline int LAYER_UI3D_SHOWCASE3 = 26;
    static inline int LAYER_UI3D_SHOWCASE4 = 27;
    static constexpr uint8_t EFFECT_MAX_LOD = 100;

    // Declares the tags and layers that scenes can name. Must be called before a scene is loaded.
    static void DeclareNames();
    // Reads the numbers of the layers by their names. Called once, at start-up.
    static void Initialize();

    static int TOUCHMASK();  // layers that a tap in the world can hit
    static int SCENE_INVISIBLE_MASK() { return s_SCENE_INVISIBLE_MASK; }
    static bool Is3DGUILayer(int layer);

    BOOST_DESCRIBE_CLASS(SceneDefault, (),
                         (LAYER_SCENE_INVISIBLE, LAYER_WALL, LAYER_NAV, LAYER_ACTOR, LAYER_SHADOWCAST, LAYER_3DGUI,
                          LAYER_UI3D_SHOWCASE0, LAYER_UI3D_SHOWCASE1, LAYER_UI3D_SHOWCASE2, LAYER_UI3D_SHOWCASE3,
                          LAYER_UI3D_SHOWCASE4, TOUCHMASK, SCENE_INVISIBLE_MASK, Is3DGUILayer),
                         (), ())

private:
    static inline int s_TOUCHMASK = 0, s_SCENE_INVISIBLE_MASK = 0;
    static inline std::vector<int> s_GUI3DLayer;
};

}  // namespace client
