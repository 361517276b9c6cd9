// Turns fingers, mouse and keys into events for controls. One component of it makes a screen answer:
//
//     SceneObject::Create("Events").AddComponent<EventSystem>();
//     canvas.sceneObject().AddComponent<GraphicRaycaster>();     // this canvas can be touched
//
// On release: up, then click or drop, then end drag, then exit. A drag that another thing takes than the pressed one
// cancels the click, so scrolling a list presses none of its cells. Without an event system nothing happens, and that
// is fine, too.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/PointerEventData.h"

namespace engine {

class EventSystem : public Component {
public:
    static EventSystem* current();       // the latest that is on; none without
    static constexpr int order = -1000;  // before other components' frame hooks

    float pixelDragThreshold = 0;  // a drag begins there, and never before a tap's distance
    bool sendsNavigation = true;   // arrows, Return and Escape go to what is selected

    // Everything that can be met there, front first.
    void RaycastAll(const Vec2& position, std::vector<RaycastResult>& results) const;
    // Of the mouse, or a finger.
    bool IsPointerOverObject(int pointerId = PointerEventData::mouseLeft) const;

    SceneObject* selected() const { return selected_.get(); }
    void SetSelected(SceneObject* object);

    // One kind of event for this very object; false when nothing on it handles it.
    //     EventSystem::Run(object, &PointerClickHandler::OnPointerClick, event);
    template <class Handler, class... A>
    static bool Run(SceneObject& object, void (Handler::*operation)(A...), std::type_identity_t<A>... arguments);
    // The object or its nearest parent that handles this kind; none without.
    template <class Handler>
    static SceneObject* HandlerOf(SceneObject* object);
    // For the nearest handler; gives who it was.
    template <class Handler, class... A>
    static SceneObject* RunUpwards(SceneObject* object, void (Handler::*operation)(A...),
                                   std::type_identity_t<A>... arguments) {
        SceneObject* handler = HandlerOf<Handler>(object);
        if (handler) Run(*handler, operation, arguments...);
        return handler;
    }

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void OnApplicationFocus(bool focused) override;

    BOOST_DESCRIBE_CLASS(EventSystem, (Component), (pixelDragThreshold, sendsNavigation), (), ())

private:
    using Pointer = std::shared_ptr<PointerEventData>;  // a handler may end us, and its event has to last
    Pointer PointerOf(int id, const Vec2& position);
    void Look(PointerEventData& pointer);
    void Enter(PointerEventData& pointer, SceneObject* object);
    void Press(PointerEventData& pointer);
    void Release(PointerEventData& pointer);
    void LetGo(PointerEventData& pointer);  // without a click
    void Forget(PointerEventData& pointer);
    void ForgetAll();
    void Drag(PointerEventData& pointer);
    void TakeMouse();
    void TakeTouches();
    void TakeKeys();
    static void Report(const Component& component, const std::exception& error);

    std::vector<Pointer> pointers_;
    Ref<SceneObject> selected_;
};

// Lets the graphics of its canvas be met.
class GraphicRaycaster : public Component {
public:
    void Raycast(const Vec2& position, std::vector<RaycastResult>& results) const;
    static const std::vector<GraphicRaycaster*>& all();  // those that are on
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(GraphicRaycaster, (Component), (), (), ())
};

// Between the screen and a rectangle's plane. Both can fail: the camera may look past it. No camera: over everything.
class ScreenPlace {
public:
    static std::optional<Vec3> ToWorld(const RectTransform& rect, const Vec2& screen, const Camera* camera);
    static std::optional<Vec2> ToLocal(const RectTransform& rect, const Vec2& screen, const Camera* camera);
    static bool Contains(const RectTransform& rect, const Vec2& screen, const Camera* camera);
    static Vec2 Of(const Vec3& world, const Camera* camera);
};

template <class Handler, class... A>
bool EventSystem::Run(SceneObject& object, void (Handler::*operation)(A...), std::type_identity_t<A>... arguments) {
    bool handled = false;
    std::vector<Ref<Component>> handlers;
    for (const std::unique_ptr<Component>& component : object.components())
        if (component->activeAndEnabled() && dynamic_cast<Handler*>(component.get()))
            handlers.push_back(component.get());
    for (const Ref<Component>& component : handlers) {
        if (!component || !component->activeAndEnabled()) continue;
        handled = true;
        try {
            (dynamic_cast<Handler*>(component.get())->*operation)(arguments...);
        } catch (const std::exception& error) {
            if (component) Report(*component, error);
        }
    }
    return handled;
}

template <class Handler>
SceneObject* EventSystem::HandlerOf(SceneObject* object) {
    for (Transform* at = object ? &object->transform() : nullptr; at; at = at->parent())
        for (const std::unique_ptr<Component>& component : at->sceneObject().components())
            if (component->activeAndEnabled() && dynamic_cast<Handler*>(component.get())) return &at->sceneObject();
    return nullptr;
}

}  // namespace engine
