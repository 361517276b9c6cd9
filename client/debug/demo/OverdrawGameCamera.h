// Shows how often each pixel is drawn: the cameras draw everything with one shader, and a heat map colours the result.
#pragma once

#include "client/Common.h"
#include "engine/render/image/ImageEffect.h"

namespace client::EffectDebugUtils {

using namespace engine;

// Colours a camera's image by how often each pixel was drawn.
class OverdrawGameCameraEffect : public ImageEffect {
public:
    Strong<Material> m_HeatMaterial;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(OverdrawGameCameraEffect, (ImageEffect), (m_HeatMaterial), (), ())
};

class OverdrawGameCamera : public Component {
public:
    struct CameraData {
        Ref<Camera> camera;
        CameraClearFlags clearFlags = CameraClearFlags::Skybox;  // `Nothing` keeps the camera's own setting
        Color backgroundColor = Color::black;
        int hiddenLayer = 0;  // mask of the layers that aren't drawn
        Strong<Material> postEffectMaterial;
        bool addPostEffect = false;
        BOOST_DESCRIBE_CLASS(CameraData, (),
                             (camera, clearFlags, backgroundColor, hiddenLayer, postEffectMaterial, addPostEffect), (),
                             ())
    };
    std::string m_ShaderTag = "RenderType";
    Strong<Shader> m_Shader;
    std::vector<CameraData> m_Cameras;

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(OverdrawGameCamera, (Component), (m_ShaderTag, m_Shader, m_Cameras), (), ())

private:
    struct Before {  // a camera's settings before the change
        Ref<Camera> camera;
        int cullingMask;
        CameraClearFlags clearFlags;
        Color backgroundColor;
        Ref<OverdrawGameCameraEffect> effect;
        Ref<ImageEffect> postProcessing;
    };
    Before Change(const CameraData& data) const;
    static void EnableGrass(bool enable);

    std::vector<Before> before_;
    std::string shownTag_;
};

}  // namespace client::EffectDebugUtils
