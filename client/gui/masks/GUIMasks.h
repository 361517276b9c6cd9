// The ways to hide a part of the interface. Changes that other code makes to a hidden part take effect when it is shown
// again.
#pragma once

#include "client/gui/masks/GUIMaskBase.h"
#include "engine/core/FieldClaim.h"
#include "engine/core/TransformClaim.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace client {

// Switches off the cameras of the object and its children.
class GUIMaskByCamera : public GUIMaskBase {
public:
    bool includeInactive = false;
    BOOST_DESCRIBE_CLASS(GUIMaskByCamera, (GUIMaskBase), (includeInactive), (), ())

protected:
    void Hide() override;
};

// The cameras stay on but draw nothing, and touches are ignored.
class GUIMaskByCameraLayer : public GUIMaskBase {
public:
    bool includeInactive = false;
    BOOST_DESCRIBE_CLASS(GUIMaskByCameraLayer, (GUIMaskBase), (includeInactive), (), ())

protected:
    void Hide() override;
    void Restore() override { blind_.clear(); }

private:
    std::vector<FieldClaim<&Camera::cullingMask>> blind_;
};

enum class CanvasMode { planeDistance = 0, enable = 1 };
BOOST_DESCRIBE_ENUM(CanvasMode, planeDistance, enable)

// Hides canvases. By default, those of the direct children are moved behind their cameras; in the mode `enable`, all
// canvases of the object and its children are disabled.
class GUIMaskByCanvasActive : public GUIMaskBase {
public:
    bool includeInactive = false;
    CanvasMode m_CanvasMode = CanvasMode::planeDistance;
    BOOST_DESCRIBE_CLASS(GUIMaskByCanvasActive, (GUIMaskBase), (includeInactive, m_CanvasMode), (), ())

protected:
    void Hide() override;
    void Restore() override;

private:
    std::vector<Ref<Canvas>> currentMaskCanvas;  // the canvases that were moved behind their cameras
};

constexpr int unseenLayer = 21;  // no camera of the interface draws it

// Moves the object and everything below it to a layer that isn't drawn.
class GUIMaskByLayer : public GUIMaskBase {
public:
    bool includeInactive = false;
    int maskLayer = unseenLayer;
    BOOST_DESCRIBE_CLASS(GUIMaskByLayer, (GUIMaskBase), (includeInactive, maskLayer), (), ())

protected:
    void Hide() override;
};

class GUIMaskByScale : public GUIMaskBase {
public:
    BOOST_DESCRIBE_CLASS(GUIMaskByScale, (GUIMaskBase), (), (), ())

protected:
    void Hide() override;
    void Restore() override { gone_.End(); }

private:
    ScaleClaim gone_;
};

// Moves the object's canvases to `maskLayer`, but no other objects below it, and switches off touches on the canvases.
class GUIMaskCanvas : public GUIMaskBase {
public:
    bool includeInactive = false;
    int maskLayer = unseenLayer;
    BOOST_DESCRIBE_CLASS(GUIMaskCanvas, (GUIMaskBase), (includeInactive, maskLayer), (), ())

protected:
    void Hide() override;
};

class GUIMaskGameObject : public GUIMaskBase {
public:
    BOOST_DESCRIBE_CLASS(GUIMaskGameObject, (GUIMaskBase), (), (), ())

protected:
    void Hide() override;
};

}  // namespace client
