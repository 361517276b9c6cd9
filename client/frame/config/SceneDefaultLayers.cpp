// Declares the tags and render layers that scenes and the client refer to by name.
#include "client/frame/config/SceneDefault.h"
#include "engine/core/Naming.h"

namespace client {

// Ties each layer's name to its number. `Initialize` and `TOUCHMASK` look layers up by these
// names, so a name changed here has to change there too.
void SceneDefault::DeclareNames() {
    Tags::Declare(
        {"MainCameraRoot", "MapResInfoNode", "EditorOnly", "UI_Camera", "NavSystem", "MapRuntime", "NavRoot"});
    // A layer's number is also its bit in a 32-bit mask, so 31 is the highest that fits.
    Layers::Declare({{5, "UI"},
                     {6, "SCENE_INVISIBLE"},
                     {7, "WALL"},
                     {9, "NavMeshLayer"},
                     {10, "ActorLayer"},
                     {11, "R4O_REFLECTIVE"},
                     {12, "R4O_REFRACTIVE"},
                     {13, "ShadowCaster"},
                     {14, "RainDrops"},
                     // Scenery, by the distance up to which it is drawn
                     {15, "R4O_CLOSEST"},
                     {16, "R4O_CLOSE"},
                     {17, "R4O_MIDDLE"},
                     {18, "R4O_FAR"},
                     {19, "R4O_FAREST"},
                     {20, "R4O_REFLECTIVE_0"},
                     {21, "R4O_REFLECTIVE_1"},
                     {22, "3DGUI"},
                     {23, "UI3D_SHOWCASE0"},
                     {24, "UI3D_SHOWCASE1"},
                     {25, "UI3D_SHOWCASE2"},
                     {26, "UI3D_SHOWCASE3"},
                     {27, "UI3D_SHOWCASE4"},
                     {28, "MeshCloudDepth"},
                     {29, "R4O_BACKGROUND"},
                     {30, "R4O_TERRAIN"},
                     {31, "R4O_VEGETATION"}});
}

// Needs the declared names. It appends to `s_GUI3DLayer`, so a second call would enter the layers
// twice.
void SceneDefault::Initialize() {
    // The pairs hold addresses, so the loop writes to the static fields themselves. The first one
    // is spelled out to give the braced list its type.
    for (auto [layer, name] : {std::pair(&LAYER_NAV, "NavMeshLayer"),
                               {&LAYER_WALL, "WALL"},
                               {&LAYER_ACTOR, "ActorLayer"},
                               {&LAYER_SHADOWCAST, "ShadowCaster"},
                               {&LAYER_SCENE_INVISIBLE, "SCENE_INVISIBLE"},
                               {&LAYER_3DGUI, "3DGUI"},
                               {&LAYER_UI3D_SHOWCASE0, "UI3D_SHOWCASE0"},
                               {&LAYER_UI3D_SHOWCASE1, "UI3D_SHOWCASE1"},
                               {&LAYER_UI3D_SHOWCASE2, "UI3D_SHOWCASE2"},
                               {&LAYER_UI3D_SHOWCASE3, "UI3D_SHOWCASE3"},
                               {&LAYER_UI3D_SHOWCASE4, "UI3D_SHOWCASE4"}})
        *layer = Layers::Number(name);
    // Has to follow the loop above, because it copies the numbers just read. A field changed later
    // affects neither the list nor the mask.
    for (int layer : {LAYER_3DGUI, LAYER_UI3D_SHOWCASE0, LAYER_UI3D_SHOWCASE1, LAYER_UI3D_SHOWCASE2,
                      LAYER_UI3D_SHOWCASE3, LAYER_UI3D_SHOWCASE4}) {
        s_GUI3DLayer.push_back(layer);
        // `& 31` keeps the shift within the width of an int, as a negative or larger count would
        // be undefined.
        s_SCENE_INVISIBLE_MASK |= 1 << (layer & 31);
    }
    // Added to the mask but not to the list, so `Is3DGUILayer` is false for this layer. With the
    // numbers declared above, the mask has bits 6 and 22 to 27: 0x0FC00040.
    s_SCENE_INVISIBLE_MASK |= 1 << (LAYER_SCENE_INVISIBLE & 31);
}

}  // namespace client
