// Captures a panorama of its surroundings, for skies and for reflecting surfaces.
//
//     const int picture = probe.RenderProbe();                     // takes six frames, one for each side
//     ...  if (probe.IsFinishedRendering(picture)) sky.material->SetTexture("_Tex", probe.texture());
//
// The texture is twice as wide as high, with forward in the middle and the sky at the top. The shader "Sky/Panorama"
// shows it.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine {

class ReflectionProbe : public Component {
public:
    int resolution = 128;  // height of the panorama in pixels
    float nearPlane = 0.3f, farPlane = 1000;
    int cullingMask = -1;
    CameraClearFlags clearFlags = CameraClearFlags::Skybox;
    Color backgroundColor = Color::black;

    int RenderProbe();
    bool IsFinishedRendering(int picture) const { return picture > 0 && picture <= finished_; }
    Texture* texture() const { return panorama_.get(); }  // null until the first panorama is finished

    void Update() override;

    BOOST_DESCRIBE_CLASS(ReflectionProbe, (Component),
                         (resolution, nearPlane, farPlane, cullingMask, clearFlags, backgroundColor, RenderProbe,
                          IsFinishedRendering, texture),
                         (), ())

private:
    void RenderSide(int side);
    void Unroll();

    Ref<Camera> eye_;
    Strong<RenderTexture> sides_, panorama_;
    int asked_ = 0, begun_ = 0, finished_ = 0, nextSide_ = 0;
    uint32_t drawnFor_ = 0;  // Device::generation at the last update
};

// Gives the camera on the same object its own sky, instead of the scene's.
class Skybox : public Component {
public:
    Strong<Material> material;
    BOOST_DESCRIBE_CLASS(Skybox, (Component), (material), (), ())
};

}  // namespace engine
