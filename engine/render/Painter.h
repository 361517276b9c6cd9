// Turns draw batches into calls to the device. Internal to the engine: cameras, command buffers and blits share one.
#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

// The uniform block `Frame` of Prelude.glsl.cpp; both must have the same order.
struct FrameConstants {
    Matrix4 view, projection, viewProjection;
    Vec4 cameraPosition, cameraForward, time, screenSize;
    Vec4 fogColor, fogRange;
    Vec4 ambientSky, ambientEquator, ambientGround;
    std::array<Vec4, 8> lightPlace{}, lightColor{};
    std::array<std::array<int, 4>, 8> lightLayers{};
    Matrix4 shadowMatrix;
    Vec4 shadow;
};

class Painter {
public:
    static Painter& current();

    void SetTarget(RenderTexture& target, const PixelRect& viewport);
    void SetTarget(RenderTexture& target) { SetTarget(target, {0, 0, target.width(), target.height()}); }
    RenderTexture* target() const { return target_.get(); }
    const PixelRect& viewport() const { return viewport_; }
    void Clear(const Color* color, bool depth);
    static void Forget(RenderTexture& texture, bool color, bool depth);  // see Device::Forget
    void SetFrame(const FrameConstants& frame);
    void SetReplacement(Shader* shader, const std::string& tag);
    void SetInvertCulling(bool invert) { invert_ = invert; }
    // Sets the shadow map that is compared with lit surfaces, or null. FrameConstants describes it.
    void SetShadowMap(RenderTexture* map) { shadowMap_ = map; }

    // To be called when materials or globals may have changed, so that the next draws look for changes.
    void NewRound() { ++round_; }
    void Draw(const DrawBatch& batch, int onlyPass = -1);
    // What decides whether a batch can be reordered, and merged with others into one draw call.
    struct Manner {
        // true for opaque batches: they can be drawn in any order, since the depth buffer decides what is visible
        bool anyOrder = false;
        // The values for the batch's shader. Batches with equal values may be drawn in one call. Null: the batch must
        // be drawn alone.
        const Binding* look = nullptr;
        const Shader* shader = nullptr;
        uint32_t part = 0, keywords = 0;  // index of the sub-shader; active keywords as bits
    };
    Manner MannerOf(const DrawBatch& batch);
    // Draws the source over the whole viewport. The material reads it as "_MainTex"; null copies the source unchanged.
    void Blit(Texture& source, RenderTexture& target, const PixelRect& viewport, Material* material = nullptr,
              int pass = -1);

private:
    // The material and sub-shader that a batch is drawn with. The material is null if the batch isn't drawn.
    struct Look {
        Material* material = nullptr;
        Shader* shader = nullptr;
        int subShader = 0;
        bool standsIn = false;  // drawn with the error material, since something is broken or missing
    };
    Look LookOf(const DrawBatch& batch);
    int SubShaderFor(const Material& material) const;
    void Grab(const std::string& global);

    Strong<RenderTexture> target_;
    PixelRect viewport_;
    Strong<Shader> replacement_;
    std::string replacementTag_;
    Strong<RenderTexture> shadowMap_;
    Bindings scratch_;
    std::vector<GpuId> textures_;
    uint64_t round_ = 1;
    bool invert_ = false;
};

}  // namespace engine
