// What the player sees through, or what a texture is painted by.
//
//     Camera& eye = object.AddComponent<Camera>();
//     Vec3 onScreen = eye.WorldToScreen(hero.position());       // pixels from the lower left; z: how far ahead
//     Physics::Raycast(eye.ScreenRay(finger), 1000, hit);
//
// All cameras together make one picture: first those with a texture of their own, then the others, each group by depth.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/math/Shapes.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

class CommandBuffer;

enum class CameraClearFlags { Skybox = 1, SolidColor = 2, Depth = 3, Nothing = 4 };
BOOST_DESCRIBE_ENUM(CameraClearFlags, Skybox, SolidColor, Depth, Nothing)

// When a camera plays a command buffer.
enum class CameraEvent { BeforeOpaque, AfterOpaque, AfterTransparent };
BOOST_DESCRIBE_ENUM(CameraEvent, BeforeOpaque, AfterOpaque, AfterTransparent)

// A component on a camera that changes its finished picture. `source` is that picture so far, with what earlier cameras
// painted there. One that doesn't draw into `target` passes the picture on. Components act in their order, while they
// are on.
class ImagePass {
public:
    virtual void OnRenderImage(RenderTexture& source, RenderTexture& target) = 0;
    // Whether the camera has to keep its depth for it.
    virtual bool readsDepth() const { return false; }

protected:
    ~ImagePass() = default;
};

class Camera : public Component {
public:
    bool orthographic = false;
    float fieldOfView = 60;      // degrees, the view's height
    float orthographicSize = 5;  // half the view's height in metres
    float nearPlane = 0.3f, farPlane = 1000;
    float depth = 0;
    int cullingMask = -1;
    CameraClearFlags clearFlags = CameraClearFlags::Skybox;
    Color backgroundColor{0.19f, 0.3f, 0.47f, 0};
    Rect viewport{0, 0, 1, 1};  // its part of the picture; may reach beyond it
    bool allowMSAA = true, allowHDR = true;
    // Farthest distance for each layer, 0: the far plane; measured to the nearest point of things.
    std::array<float, 32> layerCullDistances{};
    bool layerCullSpherical = false;
    bool invertCulling = false;  // for mirrored views
    // What is drawn after the solid things finds their depth in "_CameraDepthTexture"; shaders read it by EyeDepth.
    bool depthTexture = false;

    // Width by height. That of its picture until it is set; 0 gives it back.
    float aspect() const;
    void SetAspect(float aspect) { aspect_ = aspect; }
    RenderTexture* targetTexture() const { return target_.get(); }  // none: the screen
    void SetTargetTexture(RenderTexture* texture) { target_ = texture; }
    // Of its picture, in pixels.
    int pixelWidth() const { return pixelRect().width; }
    int pixelHeight() const { return pixelRect().height; }
    PixelRect pixelRect() const;

    // Own ones replace what follows from the fields above, until they are taken off with none.
    Matrix4 view() const;
    Matrix4 projection() const;
    void SetView(const std::optional<Matrix4>& view) { view_ = view; }
    void SetProjection(const std::optional<Matrix4>& projection) { projection_ = projection; }
    // The projection with another near plane, given in the camera's space: normal and distance, the visible side
    // positive. For mirrors, which must not show what lies behind their glass.
    Matrix4 ObliqueProjection(const Vec4& clipPlane) const;
    Frustum frustum() const { return Frustum(projection() * view()); }

    // Screen points are pixels from the lower left of the whole picture, viewport points 0 to 1; z is the distance
    // along the view. With perspective, z = 0 is the camera's own place.
    Vec3 WorldToScreen(const Vec3& world) const;
    Vec3 ScreenToWorld(const Vec3& screen) const;
    Vec3 WorldToViewport(const Vec3& world) const;
    Vec3 ViewportToWorld(const Vec3& point) const;
    // Begin on the near plane.
    Ray ScreenRay(Vec2 screen) const;
    Ray ViewportRay(Vec2 point) const;

    // Draws now, also while it is off.
    void Render();
    void CopyFrom(const Camera& other);  // all settings, not the place
    // Draws every thing with that sub-shader of `shader` whose tag has the same value as in the thing's own shader;
    // what finds none isn't drawn. An empty tag: the first sub-shader for all. None ends it.
    void SetReplacementShader(Shader* shader, const std::string& tag = {});
    Shader* replacementShader() const { return replacement_.get(); }
    const std::string& replacementTag() const { return replacementTag_; }

    void AddCommandBuffer(CameraEvent when, std::shared_ptr<CommandBuffer> buffer);
    void RemoveCommandBuffer(CameraEvent when, const std::shared_ptr<CommandBuffer>& buffer);
    void PlayCommandBuffers(CameraEvent when) const;

    // Before it looks for what it sees, before it draws that, and afterwards. For every camera.
    static Signal<void(Camera&)> preCull, preRender, postRender;
    static const std::vector<Camera*>& all();  // those that are on
    // The first that is on and tagged "MainCamera"; none without.
    static Camera* main();

    bool hasLayerDistances() const;
    bool ReachesLayer(uint32_t layerBit, const Bounds& bounds) const;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (orthographic, fieldOfView, orthographicSize, nearPlane, farPlane, depth, cullingMask,
                          clearFlags, backgroundColor, viewport, allowMSAA, allowHDR, layerCullDistances,
                          layerCullSpherical, depthTexture),
                         (), (target_))

private:
    float aspect_ = 0;
    Strong<RenderTexture> target_;
    std::optional<Matrix4> view_, projection_;
    Strong<Shader> replacement_;
    std::string replacementTag_;
    std::vector<std::pair<CameraEvent, std::shared_ptr<CommandBuffer>>> buffers_;
};

}  // namespace engine
