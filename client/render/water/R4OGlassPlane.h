// A flat surface that mirrors the scenery: glass, a pond. A second camera draws the mirrored view into a texture, which
// the surface's materials read as "_ReflectionTex".
//
// What it does can be asked for any camera and plane:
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
    Ref<Camera> m_CurrentCamera;  // the main camera, when none is set
    Ref<Camera> m_ReflectionCamera;
    float m_FarClipPlane = 200;
    float clipPlaneOffset = 0.07f;  // what lies so close to the surface isn't mirrored
    std::vector<Ref<Renderer>> m_GlassPlanes;
    float reflectiveTextureScaleSize = 0.5f;  // a divisor of the screen's size

    // The quality tier's word for all surfaces.
    static inline PlaneReflectionMode globalReflectionMode = PlaneReflectionMode::Screen;
    RenderTexture* reflectionRenderTexture() const { return m_ReflectionTexture.get(); }

    // Brings `mirror` to where it sees what the surface shows to `eye`.
    static void Mirror(const Camera& eye, Camera& mirror, const Vec3& position, const Vec3& normal, float offset);
    static Matrix4 CalculateReflectionMatrix(const Vec4& plane);
    // In the camera's own space: what lies on the normal's side stays.
    static Vec4 CameraSpacePlane(const Camera& camera, const Vec3& position, const Vec3& normal, float offset);
    // Which part of its picture a camera sees a box in, both sides from 0 to 1; none when it lies beside.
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
    std::optional<Rect> SeenPart() const;
    // The mirrored camera draws only this part of its picture, with what is to be seen there.
    static void LookThrough(Camera& mirror, const Rect& part);
    template <class Change>
    void ForEachMaterial(Change change);

    Strong<RenderTexture> m_ReflectionTexture;
    std::optional<PlaneReflectionMode> m_LocalMode;  // what its materials are written for; none: maybe another tier's
};

// On the mirrored camera: its picture shows the other side of everything. A probe may give it a sky.
class R4OGlassPlaneReflectionCamera : public Component {
public:
    Ref<ReflectionProbe> m_ReflectionProbe;
    void Start() override;
    BOOST_DESCRIBE_CLASS(R4OGlassPlaneReflectionCamera, (Component), (m_ReflectionProbe), (), ())

private:
    Sequence TakeSky();
};

// Puts everything below it onto the layer of what is mirrored.
class R4OWaterReflectRoot : public Component {
public:
    void Start() override { Apply(); }
    void Apply();
    BOOST_DESCRIBE_CLASS(R4OWaterReflectRoot, (Component), (Apply), (), ())
};

}  // namespace client
