// Small components used by window templates.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// Scrolls an image's texture; the speeds are in texture widths and heights a second.
class RawImgUVAnimated : public Component {
public:
    float _offsetXSpeed = 0, _offsetYSpeed = 0;
    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RawImgUVAnimated, (Component), (_offsetXSpeed, _offsetYSpeed), (), ())

private:
    Ref<RawImage> _rawImg;
    Rect _initUVRect;
};

// Deactivates its object some seconds after it was activated.
class WndTouchMask : public Component {
public:
    float autoCloseTime = 1;
    void OnEnable() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(WndTouchMask, (Component), (autoCloseTime), (), ())

private:
    float openStamp = 0;
};

// A separate class only so that scripts can distinguish it from InputField.
class InputFieldEx : public InputField {
public:
    BOOST_DESCRIBE_CLASS(InputFieldEx, (InputField), (), (), ())
};

// Receives touches but draws nothing.
class MaskableGraphicWithRayCast : public Graphic {
public:
    BOOST_DESCRIBE_CLASS(MaskableGraphicWithRayCast, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); }
};

// Holds the zoom limits of a window's content, for the window's script.
class UIWuDouQianKunMainWin : public Component {
public:
    float currDistance = 0;
    Ref<RectTransform> Content;
    float Speed = 1, MinScale = 0.5f, MaxScale = 2;
    Ref<ScrollRect> scrollRect;
    float ContentScale = 0;
    BOOST_DESCRIBE_CLASS(UIWuDouQianKunMainWin, (Component),
                         (currDistance, Content, Speed, MinScale, MaxScale, scrollRect, ContentScale), (), ())
};

// Development tool: lists all objects below its own, each with a checkbox that activates or deactivates it.
class ShowGamObjectNodeActiveState : public ImmediateDrawer {
public:
    void InitNodeInfo();
    const OrderedMap<std::string, Ref<SceneObject>>& nodes() const { return m_NodeDict; }

    void Awake() override { InitNodeInfo(); }
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(ShowGamObjectNodeActiveState, (ImmediateDrawer), (InitNodeInfo), (), ())

private:
    OrderedMap<std::string, Ref<SceneObject>> m_NodeDict;  // the listed objects, by path
    Vec2 scrollPosition;
};

}  // namespace client
