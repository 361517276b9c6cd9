// Small things beside a toggle, and a box to tick whose tick is its state.
#pragma once

#include "client/gui/kit/CSGUIWidgetBase.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

// Shows one of two things, and tells the script of its window with its own place among its siblings. A toggle's event
// calls `SetActiveImage`.
class CSGUIToggleActiveSprite : public Component {
public:
    Ref<SceneObject> m_ActiveObj;
    std::string CallFuncActive;
    Ref<SceneObject> m_NoActiveObj;
    std::string CallFuncNoActive;
    Ref<CSGUIWidgetBase> m_ActiveWindow;
    bool m_GetActiveWindowInRuntime = false;  // the nearest above, if none is named

    void SetActiveImage(bool isShow);
    void CallWindowLua(const std::string& methodName);

    BOOST_DESCRIBE_CLASS(CSGUIToggleActiveSprite, (Component),
                         (m_ActiveObj, CallFuncActive, m_NoActiveObj, CallFuncNoActive, m_ActiveWindow,
                          m_GetActiveWindowInRuntime, SetActiveImage, CallWindowLua),
                         (), ())
};

// Joins its toggle to the nearest group above.
class CSGUIToggleGroupFinder : public Component {
public:
    void Start() override;
    BOOST_DESCRIBE_CLASS(CSGUIToggleGroupFinder, (Component), (), (), ())
};

class CSGUICheckBox : public Component, public PointerClickHandler {
public:
    Ref<Transform> OverlayTransform;  // the tick
    ControlEvent<bool> OnCheckCallback;

    bool GetCheck() const { return OverlayTransform && OverlayTransform->sceneObject().activeSelf(); }
    void SetCheck(bool flag);  // tells nobody
    void OnPointerClick(PointerEventData& event) override;

    BOOST_DESCRIBE_CLASS(CSGUICheckBox, (Component), (OverlayTransform, OnCheckCallback, GetCheck, SetCheck), (), ())
};

}  // namespace client
