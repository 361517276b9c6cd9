// The room that draws. Give the world eyes once, and each frame ends in a picture:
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

// Registers the types of this room and takes its places in the frame. The device must outlive the world's last frame.
void InstallRender(World& world, Device& device);

class Render {
public:
    // The picture of all cameras without a target of their own. As large as the device's screen.
    static RenderTexture& screen();
    static int screenWidth();
    static int screenHeight();
    // Another size of that picture than the device's, to save power; 0 gives it back. It changes as the device's does,
    // when a phone is turned.
    static void SetResolution(int width, int height);
    // What no notch and no round corner covers, in pixels; all of it until the phone says so.
    static Rect safeArea();
    static void SetSafeArea(const std::optional<Rect>& area);
    static std::string interfaceName();
    // Another for each picture: what was worked out for it serves all of its cameras.
    static uint64_t moment();

    static inline bool draws = true;  // frames without a picture take a fraction of the time
    // How many opaque things lie over the whole screen, as loading screens do. While there are any, what cameras would
    // paint behind them isn't drawn.
    static inline int covers = 0;
    // Half of what was seen has gone, and what takes its place comes with the next frame: until then the last picture stays.
    static inline bool keepsPicture = false;
    // All cameras, then the canvases over everything, then to the screen.
    static void DrawFrame();
    static void DrawCamera(Camera& camera);

    // Fills `target` with `source`, through a material that reads it as "_MainTex".
    static void Blit(Texture& source, RenderTexture& target, Material* material = nullptr, int pass = -1);
    // In this frame only, for one camera or all that see the layer. Everything is copied.
    static void DrawMesh(Mesh& mesh, const Matrix4& matrix, Material& material, int layer = 0, Camera* camera = nullptr,
                         int subMesh = 0, const PropertyBlock* overrides = nullptr);
    // In one call.
    static void DrawMeshInstanced(Mesh& mesh, int subMesh, Material& material, std::span<const Matrix4> matrices,
                                  const PropertyBlock* overrides = nullptr, int layer = 0, Camera* camera = nullptr);
};

}  // namespace engine
