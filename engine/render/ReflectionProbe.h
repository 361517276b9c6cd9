// A picture of all that stands around a place: for skies and for things that shine.
//
//     const int picture = probe.RenderProbe();                     // a sixth of it each frame
//     ...  if (probe.IsFinishedRendering(picture)) sky.material->SetTexture("_Tex", probe.texture());
//
// The texture is a panorama, twice as wide as high: forward in the middle, the sky above. "Sky/Panorama" shows it.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

namespace engine {

class ReflectionProbe : public Component {
public:
    int resolution = 128;  // the panorama's height
    float nearPlane = 0.3f, farPlane = 1000;
    int cullingMask = -1;
    CameraClearFlags clearFlags = CameraClearFlags::Skybox;
    Color backgroundColor = Color::black;

    int RenderProbe();
    bool IsFinishedRendering(int picture) const { return picture > 0 && picture <= finished_; }
    Texture* texture() const { return panorama_.get(); }  // none before the first is finished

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
    uint32_t drawnFor_ = 0;  // the device's generation
};

// Beside a camera: its own sky instead of the scene's.
class Skybox : public Component {
public:
    Strong<Material> material;
    BOOST_DESCRIBE_CLASS(Skybox, (Component), (material), (), ())
};

}  // namespace engine
