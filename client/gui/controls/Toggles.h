// Small components for toggles, and a check box.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// Shows one of two objects, and calls the window's script with this object's sibling index. To be called by a toggle's
// event through `SetActiveImage`.
class CSGUIToggleActiveSprite : public Component {
public:
    Ref<SceneObject> m_ActiveObj;
    std::string CallFuncActive;
    Ref<SceneObject> m_NoActiveObj;
    std::string CallFuncNoActive;
    Ref<CSGUIWidgetBase> m_ActiveWindow;
    bool m_GetActiveWindowInRuntime = false;  // if m_ActiveWindow is null, uses the nearest widget above

    void SetActiveImage(bool isShow);
    void CallWindowLua(const std::string& methodName);

    BOOST_DESCRIBE_CLASS(CSGUIToggleActiveSprite, (Component),
                         (m_ActiveObj, CallFuncActive, m_NoActiveObj, CallFuncNoActive, m_ActiveWindow,
                          m_GetActiveWindowInRuntime, SetActiveImage, CallWindowLua),
                         (), ())
};

// Adds its toggle to the nearest group above.
class CSGUIToggleGroupFinder : public Component {
public:
    void Start() override;
    BOOST_DESCRIBE_CLASS(CSGUIToggleGroupFinder, (Component), (), (), ())
};

class CSGUICheckBox : public Component, public PointerClickHandler {
public:
    Ref<Transform> OverlayTransform;  // the tick; active if the box is checked
    ControlEvent<bool> OnCheckCallback;

    bool GetCheck() const { return OverlayTransform && OverlayTransform->sceneObject().activeSelf(); }
    void SetCheck(bool flag);  // doesn't fire OnCheckCallback
    void OnPointerClick(PointerEventData& event) override;

    BOOST_DESCRIBE_CLASS(CSGUICheckBox, (Component), (OverlayTransform, OnCheckCallback, GetCheck, SetCheck), (), ())
};

}  // namespace client
