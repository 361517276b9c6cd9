// The entry point of the renderer. Once it is installed, each frame of the world ends with an image:
//
//     World world;
//     auto device = Device::OffScreen(640, 360);
//     InstallRender(world, *device);
//     ...
//     world.Frame(0.02f);
//     WriteAtomically("shot.png", EncodePng(Render::screen().Read()));
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace engine {

class World;

// Registers the types of this module and adds drawing to the world's frame. The device must outlive the last frame.
void InstallRender(World& world, Device& device);

class Render {
public:
    // The image that cameras without a target texture draw into. It is as large as the device's screen, unless
    // SetResolution changes that.
    static RenderTexture& screen();
    static int screenWidth();
    static int screenHeight();
    // Sets another size for the screen's image, for instance to save power; 0 returns to the device's size. The ratio
    // to the device's size is kept when a phone is turned.
    static void SetResolution(int width, int height);
    // The area that isn't covered by notches or round corners, in pixels. The whole image, until the phone reports one.
    static Rect safeArea();
    static void SetSafeArea(const std::optional<Rect>& area);
    static std::string interfaceName();
    // Returns a number that changes with each frame. What was computed once for a frame can be reused for all of its
    // cameras.
    static uint64_t moment();
    // The shaders' _Time: game time in seconds since the last scene that replaced all others. It begins anew there because
    // floats lose precision after some days, and shaders would move in jerks.
    static float shaderTime();

    static inline bool draws = true;  // false: frames are simulated but not drawn, which takes a fraction of the time
    // The number of opaque overlays that cover the whole screen, such as loading screens. While there are any, cameras
    // that draw to the screen are skipped.
    static inline int covers = 0;
    // Keeps the last image for one more frame. For moments when something visible has been removed and its replacement
    // only appears in the next frame.
    static inline bool keepsPicture = false;
    // Draws all cameras and the overlay canvases, and shows the image on the screen.
    static void DrawFrame();
    static void DrawCamera(Camera& camera);

    // Draws `source` over the whole target. The material reads it as "_MainTex"; null copies the source unchanged.
    static void Blit(Texture& source, RenderTexture& target, Material* material = nullptr, int pass = -1);
    // Draws a mesh in this frame only, for one camera or for all that see the layer. All arguments are copied.
    static void DrawMesh(Mesh& mesh, const Matrix4& matrix, Material& material, int layer = 0, Camera* camera = nullptr,
                         int subMesh = 0, const PropertyBlock* overrides = nullptr);
    // Draws many copies of a mesh in this frame, in one draw call.
    static void DrawMeshInstanced(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
                                  const PropertyBlock* overrides = nullptr, int layer = 0, Camera* camera = nullptr);
};

}  // namespace engine
