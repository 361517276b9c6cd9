// Reports when a finger is lifted, and whether its touch was on one of the listed objects, elsewhere on the interface,
// or in the world.
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/input/Gestures.h"

namespace client {

class UIEventNotifierBase : public Component {
public:
    SavedEvent onMatchUIElement, onMisMatchUIElement, onTouchWorld;

    void Awake() override { RegEvent(true); }
    void OnEnable() override { RegEvent(true); }
    void OnDisable() override { RegEvent(false); }
    void OnDestroy() override { RegEvent(false); }

    BOOST_DESCRIBE_CLASS(UIEventNotifierBase, (Component), (onMatchUIElement, onMisMatchUIElement, onTouchWorld), (),
                         ())

protected:
    virtual void On_TouchUp(const Gesture&) { onTouchWorld.Invoke(); }
    virtual void On_UIElementTouchUp(const Gesture& gesture) = 0;
    void Tell(bool matches) { (matches ? onMatchUIElement : onMisMatchUIElement).Invoke(); }

private:
    void RegEvent(bool listen);
    bool isEventRegistered = false;
};

class UIEventNotifierGameObject : public UIEventNotifierBase {
public:
    std::vector<Ref<SceneObject>> TouchingUIGameObject;
    BOOST_DESCRIBE_CLASS(UIEventNotifierGameObject, (UIEventNotifierBase), (TouchingUIGameObject), (), ())

protected:
    void On_UIElementTouchUp(const Gesture& gesture) override;
};

class UIEventNotifierName : public UIEventNotifierBase {
public:
    std::vector<std::string> TouchingUIGameObjectNames;
    BOOST_DESCRIBE_CLASS(UIEventNotifierName, (UIEventNotifierBase), (TouchingUIGameObjectNames), (), ())

protected:
    void On_UIElementTouchUp(const Gesture& gesture) override;
};

}  // namespace client
