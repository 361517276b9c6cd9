// The ways to hide a part of the interface. Each remembers what it switched off, and only that comes back on.
#pragma once

#include "client/gui/masks/GUIMaskBase.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

// Switches off the cameras of the object and its children.
class GUIMaskByCamera : public GUIMaskBase {
public:
    bool includeInactive = false;
    BOOST_DESCRIBE_CLASS(GUIMaskByCamera, (GUIMaskBase), (includeInactive), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    std::vector<Ref<Camera>> m_CameraList;
};

// The cameras stay on but see nothing, and nothing is touched.
class GUIMaskByCameraLayer : public GUIMaskBase {
public:
    bool includeInactive = false;
    BOOST_DESCRIBE_CLASS(GUIMaskByCameraLayer, (GUIMaskBase), (includeInactive), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    std::vector<std::pair<Ref<Camera>, int>> m_CameraList;  // with what they saw
    std::vector<Ref<GraphicRaycaster>> m_GraphicRaycasterList;
};

enum class CanvasMode { planeDistance = 0, enable = 1 };
BOOST_DESCRIBE_ENUM(CanvasMode, planeDistance, enable)

// Canvases go behind their camera (only the direct children), or off.
class GUIMaskByCanvasActive : public GUIMaskBase {
public:
    bool includeInactive = false;
    CanvasMode m_CanvasMode = CanvasMode::planeDistance;
    BOOST_DESCRIBE_CLASS(GUIMaskByCanvasActive, (GUIMaskBase), (includeInactive, m_CanvasMode), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    std::vector<Ref<Canvas>> currentMaskCanvas;
};

constexpr int unseenLayer = 21;  // that no camera of the interface sees

// The object and everything below it go to a layer that nobody sees.
class GUIMaskByLayer : public GUIMaskBase {
public:
    bool includeInactive = false;
    int maskLayer = unseenLayer;
    BOOST_DESCRIBE_CLASS(GUIMaskByLayer, (GUIMaskBase), (includeInactive, maskLayer), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    std::vector<std::pair<Ref<SceneObject>, int>> m_MaskGoList;  // with their layers
};

class GUIMaskByScale : public GUIMaskBase {
public:
    BOOST_DESCRIBE_CLASS(GUIMaskByScale, (GUIMaskBase), (), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    Vec3 cacheScale;
};

// Canvases alone go to the unseen layer, and aren't touched there.
class GUIMaskCanvas : public GUIMaskBase {
public:
    bool includeInactive = false;
    int maskLayer = unseenLayer;
    BOOST_DESCRIBE_CLASS(GUIMaskCanvas, (GUIMaskBase), (includeInactive, maskLayer), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    struct Masked {
        Ref<Canvas> canvas;
        int layer;
        Ref<GraphicRaycaster> caster;  // when it was on
    };
    std::vector<Masked> currentMaskCanvas;
};

class GUIMaskGameObject : public GUIMaskBase {
public:
    BOOST_DESCRIBE_CLASS(GUIMaskGameObject, (GUIMaskBase), (), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    bool m_CacheActive = false;
};

}  // namespace client
