// Small components for cameras and what they show.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Limits the width of an orthographic camera's view to `DesignWidth` units.
class OrthographicCameraSizeContoller : public Component {
public:
    float DesignWidth = 0;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(OrthographicCameraSizeContoller, (Component), (DesignWidth), (), ())
};

// If the screen's aspect ratio is wider than `DesignAspect`, reduces the camera's vertical field of view.
class PerspectiveFOVContoller : public Component {
public:
    float DesignAspect = 0;
    void Awake() override;
    BOOST_DESCRIBE_CLASS(PerspectiveFOVContoller, (Component), (DesignAspect), (), ())
};

// Draws the camera's image through a material.
class CameraImageEffect : public Component, public ImagePass {
public:
    Strong<Material> m_BlitMaterial;
    void Awake() override { SetEnabled(false); }
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    BOOST_DESCRIBE_CLASS(CameraImageEffect, (Component), (m_BlitMaterial), (), ())
};

// Moves all renderers of a model to another render layer (Apply), and back to their original layers (Revert).
class GameObjectLayerSetting : public Component {
public:
    void Init();
    void Apply(int layer);
    void Revert();
    void Awake() override { Init(); }
    BOOST_DESCRIBE_CLASS(GameObjectLayerSetting, (Component), (Init, Apply, Revert), (), ())

private:
    std::vector<std::pair<Ref<SceneObject>, int>> m_renderers;
    bool m_hasInit = false;
};

// Draws the frame rate in the upper left corner, updated twice a second.
class FpsLogic : public ImmediateDrawer {
public:
    std::string label() const { return fmt::format("FPS:{:.2f}", float(_FpsView)); }
    void Start() override;
    void Update() override;
    void OnGUI() override { Box(label(), Rect{1, 1, 100, 30}); }
    BOOST_DESCRIBE_CLASS(FpsLogic, (ImmediateDrawer), (label), (), ())

private:
    static constexpr double _mWaitTime = 0.5;
    double _mAfterTime = 0;
    int _mFps = 0, _FpsView = 0;
};

}  // namespace client
