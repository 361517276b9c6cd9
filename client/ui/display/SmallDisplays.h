// Small things that windows' templates carry.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

// A picture that flows, in shares of the texture a second.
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

// Hides itself a while after it was shown.
class WndTouchMask : public Component {
public:
    float autoCloseTime = 1;
    void OnEnable() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(WndTouchMask, (Component), (autoCloseTime), (), ())

private:
    float openStamp = 0;
};

// Of its own kind for the scripts.
class InputFieldEx : public InputField {
public:
    BOOST_DESCRIBE_CLASS(InputFieldEx, (InputField), (), (), ())
};

// Takes touches and shows nothing.
class MaskableGraphicWithRayCast : public Graphic {
public:
    BOOST_DESCRIBE_CLASS(MaskableGraphicWithRayCast, (Graphic), (), (), ())

protected:
    void OnPopulateMesh(VertexHelper& mesh) override { mesh.Clear(); }
};

// How far a window's content may be zoomed; the window reads it.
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

// For developers: everything below its object, to be switched on and off.
class ShowGamObjectNodeActiveState : public ImmediateDrawer {
public:
    void InitNodeInfo();
    const OrderedMap<std::string, Ref<SceneObject>>& nodes() const { return m_NodeDict; }

    void Awake() override { InitNodeInfo(); }
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(ShowGamObjectNodeActiveState, (ImmediateDrawer), (InitNodeInfo), (), ())

private:
    OrderedMap<std::string, Ref<SceneObject>> m_NodeDict;  // by path
    Vec2 scrollPosition;
};

}  // namespace client
