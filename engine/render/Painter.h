// Turns batches into calls to the device. The engine's own: cameras, command buffers and blits share it.
#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

// What the prelude calls Frame, in its order.
struct FrameConstants {
    Matrix4 view, projection, viewProjection;
    Vec4 cameraPosition, cameraForward, time, screenSize;
    Vec4 fogColor, fogRange;
    Vec4 ambientSky, ambientEquator, ambientGround;
    std::array<Vec4, 8> lightPlace{}, lightColor{};
    std::array<std::array<int, 4>, 8> lightLayers{};
};

class Painter {
public:
    static Painter& current();

    void SetTarget(RenderTexture& target, const PixelRect& viewport);
    void SetTarget(RenderTexture& target) { SetTarget(target, {0, 0, target.width(), target.height()}); }
    RenderTexture* target() const { return target_.get(); }
    const PixelRect& viewport() const { return viewport_; }
    void Clear(const Color* color, bool depth);
    void SetFrame(const FrameConstants& frame);
    void SetReplacement(Shader* shader, const std::string& tag);
    void SetInvertCulling(bool invert) { invert_ = invert; }

    // Materials and globals may have changed since the last drawing.
    void NewRound() { ++round_; }
    void Draw(const DrawBatch& batch, int onlyPass = -1);
    // How what it would draw now gets along with others.
    struct Manner {
        bool anyOrder = false;  // solid: the nearest is seen, whichever comes first
        // What decides its look. Those that are told the same may go out in one call; none: it goes alone.
        const Binding* look = nullptr;
        const Shader* shader = nullptr;
        uint32_t part = 0, keywords = 0;  // of that shader
    };
    Manner MannerOf(const DrawBatch& batch);
    // Fills that part of the target with the source, through a material that reads it as "_MainTex".
    void Blit(Texture& source, RenderTexture& target, const PixelRect& viewport, Material* material = nullptr,
              int pass = -1);

private:
    // Which material and part of which shader serve a batch; none when it isn't drawn.
    struct Look {
        Material* material = nullptr;
        Shader* shader = nullptr;
        int subShader = 0;
        bool standsIn = false;  // for something broken
    };
    Look LookOf(const DrawBatch& batch);
    int SubShaderFor(const Material& material) const;
    void Grab(const std::string& global);

    Strong<RenderTexture> target_;
    PixelRect viewport_;
    Strong<Shader> replacement_;
    std::string replacementTag_;
    Bindings scratch_;
    std::vector<GpuId> textures_;
    uint64_t round_ = 1;
    bool invert_ = false;
};

}  // namespace engine
