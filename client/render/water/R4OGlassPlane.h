// A flat surface that reflects the scenery, such as glass or a pond. A second camera draws the mirrored view into a
// texture, which the surface's materials read as "_ReflectionTex".
//
// The calculations are also available for any other camera and plane:
//
//     R4OGlassPlane::Mirror(eye, mirrorCamera, water.position(), Vec3::up, 0.07f);
#pragma once

#include "client/render/quality/R4OQualitySettings.h"
#include "engine/core/Component.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/Renderer.h"

namespace client {

class R4OGlassPlane : public Component {
public:
    // The camera whose view is reflected; if not set, the main camera. In a cut-scene, that of the cut-scene takes its
    // place if it sees the surface.
    Ref<Camera> m_CurrentCamera;
    Ref<Camera> m_ReflectionCamera;
    float m_FarClipPlane = 200;
    float clipPlaneOffset = 0.07f;  // scenery that is closer to the surface isn't reflected
    std::vector<Ref<Renderer>> m_GlassPlanes;
    // width and height of the reflection texture are those of the screen, divided by this
    float reflectiveTextureScaleSize = 0.5f;

    // How all surfaces reflect the scenery; set by the quality tier.
    static inline PlaneReflectionMode globalReflectionMode = PlaneReflectionMode::Screen;
    RenderTexture* reflectionRenderTexture() const { return m_ReflectionTexture.get(); }

    // Moves `mirror` to the mirrored position of `eye` and sets its view and projection.
    static void Mirror(const Camera& eye, Camera& mirror, const Vec3& position, const Vec3& normal, float offset);
    static Matrix4 CalculateReflectionMatrix(const Vec4& plane);
    // Returns the clip plane in the camera's space. Objects on the side of the normal stay visible.
    static Vec4 CameraSpacePlane(const Camera& camera, const Vec3& position, const Vec3& normal, float offset);
    // Returns the part of the camera's picture that a box covers, in the range 0 to 1, or an empty value if the box is
    // outside.
    static std::optional<Rect> SeenPart(const Camera& camera, const Bounds& box);

    void Awake() override;
    void Start() override;
    void OnDisable() override;
    void OnDestroy() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(R4OGlassPlane, (Component),
                         (m_CurrentCamera, m_ReflectionCamera, m_FarClipPlane, clipPlaneOffset, m_GlassPlanes,
                          reflectiveTextureScaleSize),
                         (), ())

private:
    void CreateRenderTexture();
    void SwitchReflectionMode();
    // Returns the camera through which players see the surface; null: none.
    virtual const Camera* Eye() const;
    std::optional<Rect> SeenPart(const Camera& eye) const;
    // Restricts the mirrored camera to this part of its picture.
    static void LookThrough(Camera& mirror, const Rect& part);
    template <class Change>
    void ForEachMaterial(Change change);

    Strong<RenderTexture> m_ReflectionTexture;
    // the mode for which the materials' shader keywords are set; empty before the first update
    std::optional<PlaneReflectionMode> m_LocalMode;
};

// Sits on the mirrored camera. If a reflection probe is set, the camera's sky shows the probe's picture.
class R4OGlassPlaneReflectionCamera : public Component {
public:
    Ref<ReflectionProbe> m_ReflectionProbe;
    void Start() override;
    BOOST_DESCRIBE_CLASS(R4OGlassPlaneReflectionCamera, (Component), (m_ReflectionProbe), (), ())

private:
    Sequence TakeSky();
};

// Moves everything below its object to the layer of reflected objects.
class R4OWaterReflectRoot : public Component {
public:
    void Start() override { Apply(); }
    void Apply();
    BOOST_DESCRIBE_CLASS(R4OWaterReflectRoot, (Component), (Apply), (), ())
};

}  // namespace client
