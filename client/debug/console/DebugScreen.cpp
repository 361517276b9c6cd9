#include "client/debug/console/DebugScreen.h"

#include "client/debug/console/BriskDebugTCPTouchInput.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/layout/ContentSizeFitter.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

constexpr Color pale{0.92f, 0.92f, 0.88f, 1}, dark{0.09f, 0.05f, 0.06f, 0.9f}, plain{0.3f, 0.2f, 0.22f, 1};

// Creates an element of the screen. `place` is measured from the upper left corner of the parent.
SceneObject& Part(const char* name, SceneObject& parent, const Rect& place) {
    SceneObject& object = SceneObject::Create(name, &parent.transform());
    RectTransform& rect = RectTransform::Of(object);
    rect.SetAnchors({0, 1}, {0, 1});
    rect.SetPivot({0, 1});
    rect.SetAnchoredPosition({place.x, -place.y});
    rect.SetSizeDelta({place.width, place.height});
    return object;
}

Text& Line(const char* name, SceneObject& parent, const Rect& place, const char* text = "") {
    Text& line = Part(name, parent, place).AddComponent<Text>();
    line.SetFontSize(18);
    line.SetColor(pale);
    line.SetAlignment(TextAnchor::MiddleLeft);
    line.SetText(text);
    line.raycastTarget = false;  // the game's buttons below it can be pressed
    return line;
}

Button& Press(const char* name, SceneObject& parent, const Rect& place, const char* text) {
    SceneObject& object = Part(name, parent, place);
    object.AddComponent<UIImage>().SetColor(plain);
    Line("Text", object, {8, 0, place.width - 16, place.height}, text);
    return object.AddComponent<Button>();
}

Toggle& Switch(const char* name, SceneObject& parent, const Rect& place, const char* text) {
    SceneObject& object = Part(name, parent, place);
    object.AddComponent<UIImage>().SetColor(plain);
    UIImage& tick = Part("Tick", object, {8, place.height / 2 - 8, 16, 16}).AddComponent<UIImage>();
    Line("Text", object, {32, 0, place.width - 36, place.height}, text);
    Toggle& made = object.AddComponent<Toggle>();
    made.graphic = &tick;
    made.SetIsOn(true);
    return made;
}

void MakeContent(CSGUIErrorBox& box) {
    SceneObject& content = Part("Content", box.sceneObject(), {640, -372, 624, 360});
    content.SetActive(false);
    content.AddComponent<UIImage>().SetColor(dark);
    box.m_ContentRoot = &content;
    SceneObject& view = Part("View", content, {8, 8, 608, 344});
    Text& words = Line("Message", view, {0, 0, 608, 344});
    words.SetAlignment(TextAnchor::UpperLeft);
    words.raycastTarget = true;  // it can be scrolled
    words.sceneObject().AddComponent<ContentSizeFitter>().verticalFit = FitMode::PreferredSize;
    box.m_TextArea =
        &words.sceneObject().AddComponent<CSGUITextArea>([&](CSGUITextArea& made) { made.mTextComp = &words; });
    view.AddComponent<RectMask>();
    view.AddComponent<ScrollRect>([&](ScrollRect& made) {
        made.content = &RectTransform::Of(words.sceneObject());
        made.horizontal = false;
    });
}

// Creates the error box. Its row of buttons is always visible; the message above it can be shown and hidden.
SceneObject& MakeErrorBox(SceneObject& canvas) {
    SceneObject& object = Part("ErrorBox", canvas, {8, 484, 1264, 40});
    object.SetActive(false);
    UIImage& back = object.AddComponent<UIImage>();
    back.SetColor(dark);
    back.raycastTarget = false;
    object.AddComponent<CSGUIErrorBox>([&](CSGUIErrorBox& box) {
        box.m_ShowButton = &Press("Show", object, {0, 0, 180, 40}, "显示错误框");
        box.m_LeftButton = &Press("Left", object, {188, 0, 40, 40}, "<");
        box.m_RightButton = &Press("Right", object, {236, 0, 40, 40}, ">");
        box.m_PopupWhenErrorOccurToggleToggle = &Switch("Popup", object, {284, 0, 90, 40}, "弹出");
        box.m_MessageCount = &Line("Count", object, {388, 0, 80, 40});
        box.m_EntityCount = &Line("Entities", object, {476, 0, 80, 40});
        box.m_EffectCount = &Line("Effects", object, {564, 0, 60, 40});
        box.m_TouchText = &Line("Touch", object, {632, 0, 620, 40});
        MakeContent(box);
    });
    return object;
}

}  // namespace

void CreateDebugScreen() {
    SceneObject& object = SceneObject::Create("DebugScreen");
    object.KeepAcrossScenes();
    object.AddComponent<Canvas>().SetSortingOrder(2000);
    object.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
        scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
        scaler.referenceResolution = {1280, 720};
        scaler.match = 1;
    });
    object.AddComponent<GraphicRaycaster>();
    SceneObject& corner = Part("Corner", object, {0, 0, 100, 100});
    object.AddComponent<BriskDebugTCPTouchInput>([&](BriskDebugTCPTouchInput& made) {
        made.m_TLTouch = &RectTransform::Of(corner);
        made.ErrorBoxCavnasPrefab = &MakeErrorBox(object);
    });
}

}  // namespace client
