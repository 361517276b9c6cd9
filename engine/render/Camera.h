// A camera: draws the scene to the screen or into a texture.
//
//     Camera& eye = object.AddComponent<Camera>();
//     Vec3 onScreen = eye.WorldToScreen(hero.position());       // pixels from the lower left; z: how far ahead
//     Physics::Raycast(eye.ScreenRay(finger), 1000, hit);
//
// Each frame, all enabled cameras draw in this order: those with a target texture, then the others, each group by
// `depth`.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/math/Shapes.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {

class Camera;
class CommandBuffer;

enum class CameraClearFlags { Skybox = 1, SolidColor = 2, Depth = 3, Nothing = 4 };
BOOST_DESCRIBE_ENUM(CameraClearFlags, Skybox, SolidColor, Depth, Nothing)

// When a camera plays a command buffer.
enum class CameraEvent { BeforeOpaque, AfterOpaque, AfterTransparent };
BOOST_DESCRIBE_ENUM(CameraEvent, BeforeOpaque, AfterOpaque, AfterTransparent)

// A component on a camera that processes its finished image. `source` holds the image so far, including what earlier
// cameras have drawn there. If the pass draws nothing into `target`, the image stays unchanged. The enabled passes of a
// camera run in the order of its components.
class ImagePass {
public:
    virtual void OnRenderImage(RenderTexture& source, RenderTexture& target) = 0;
    // Returns whether the pass reads the camera's depth texture.
    virtual bool readsDepth() const { return false; }
    // Returns the part of the camera's image that the pass may change. If no pass changes more, they only get this part.
    virtual PixelRect partToChange(const Camera& camera) const;

protected:
    ~ImagePass() = default;
};

class Camera : public Component {
public:
    bool orthographic = false;
    float fieldOfView = 60;      // vertical, in degrees
    float orthographicSize = 5;  // half the height of the view, in metres
    float nearPlane = 0.3f, farPlane = 1000;
    float depth = 0;
    int cullingMask = -1;
    CameraClearFlags clearFlags = CameraClearFlags::Skybox;
    Color backgroundColor{0.19f, 0.3f, 0.47f, 0};
    Rect viewport{0, 0, 1, 1};  // the part of the image to draw into, from 0 to 1; may extend beyond the image
    bool allowMSAA = true, allowHDR = true;
    // For each render layer, the distance in metres beyond which objects aren't drawn; 0: the far plane. Measured to
    // the nearest point of an object, along the view direction or, with `layerCullSpherical`, in a straight line.
    std::array<float, 32> layerCullDistances{};
    bool layerCullSpherical = false;
    bool invertCulling = false;     // for mirrored views, which reverse the winding of triangles
    bool drawsShadowsOnly = false;  // also draws ShadowCastingMode::ShadowsOnly, for cameras that look from a light
    // Copies the depth buffer into the global texture "_CameraDepthTexture" once the opaque objects and the sky are
    // drawn. Shaders drawn later convert its values to distances with EyeDepth.
    bool depthTexture = false;

    // Width divided by height of the image, unless SetAspect sets another value; SetAspect(0) removes that.
    float aspect() const;
    void SetAspect(float aspect) { aspect_ = aspect; }
    RenderTexture* targetTexture() const { return target_.get(); }  // null: the screen
    void SetTargetTexture(RenderTexture* texture) { target_ = texture; }
    // Size of the part of the image that the camera draws into, in pixels.
    int pixelWidth() const { return pixelRect().width; }
    int pixelHeight() const { return pixelRect().height; }
    PixelRect pixelRect() const;

    // Both matrices are computed from the transform and the fields above, unless the setters below replace them.
    // Setting an empty optional removes the replacement.
    Matrix4 view() const;
    Matrix4 projection() const;
    void SetView(const std::optional<Matrix4>& view) { view_ = view; }
    void SetProjection(const std::optional<Matrix4>& projection) { projection_ = projection; }
    // Returns the projection with `clipPlane` as its near plane, given in camera space as normal and distance, with the
    // visible side positive. Mirrors use it to leave out what lies behind the glass.
    Matrix4 ObliqueProjection(const Vec4& clipPlane) const;
    Frustum frustum() const { return Frustum(projection() * view()); }

    // Screen points are in pixels from the lower left corner of the whole image. Viewport points run from 0 to 1 within
    // the camera's part of it. z is the distance along the view direction; with perspective, every point with z = 0 is
    // at the camera's position.
    Vec3 WorldToScreen(const Vec3& world) const;
    Vec3 ScreenToWorld(const Vec3& screen) const;
    Vec3 WorldToViewport(const Vec3& world) const;
    Vec3 ViewportToWorld(const Vec3& point) const;
    // Return rays that start on the near plane.
    Ray ScreenRay(Vec2 screen) const;
    Ray ViewportRay(Vec2 point) const;

    // Draws immediately, even if the camera is disabled.
    void Render();
    void CopyFrom(const Camera& other);  // all settings, but not the transform, command buffers or replacement shader
    // Draws all objects with `shader` in place of their own shaders. For each object, it uses the sub-shader whose
    // value of `tag` equals that of the object's material; objects without a match aren't drawn. With an empty tag, the
    // first sub-shader is used for all. A null shader ends the replacement.
    void SetReplacementShader(Shader* shader, const std::string& tag = {});
    Shader* replacementShader() const { return replacement_.get(); }
    const std::string& replacementTag() const { return replacementTag_; }

    void AddCommandBuffer(CameraEvent when, std::shared_ptr<CommandBuffer> buffer);
    void RemoveCommandBuffer(CameraEvent when, const std::shared_ptr<CommandBuffer>& buffer);
    void PlayCommandBuffers(CameraEvent when) const;

    // Fired for every camera that draws: before it collects the visible objects, before it draws them, and afterwards.
    static Signal<void(Camera&)> preCull, preRender, postRender;
    static const std::vector<Camera*>& all();  // all enabled cameras
    // Returns the first enabled camera that is tagged "MainCamera", or null.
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
