// Turns touches, mouse and keys into events for controls. One such component is needed:
//
//     SceneObject::Create("Events").AddComponent<EventSystem>();
//     canvas.sceneObject().AddComponent<GraphicRaycaster>();     // lets this canvas receive pointer events
//
// When a pointer is released, the events have this order: up, click or drop, end drag, exit. If the drag is handled by
// another object than the pressed one, there is no click: so scrolling a list doesn't click its cells. Without an event
// system there are no events, which is allowed, too.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/PointerEventData.h"

namespace engine {

class EventSystem : public Component {
public:
    static EventSystem* current();       // the event system that was enabled last, or null
    static constexpr int order = -1000;  // runs before other components

    // How many pixels a pointer must move to start a drag. Values below the distance that is allowed for a tap have no
    // effect.
    float pixelDragThreshold = 0;
    bool sendsNavigation = true;  // whether arrow keys, Return and Escape go to the selected object

    // Finds everything at that point that can receive pointer events, front first.
    void RaycastAll(const Vec2& position, std::vector<RaycastResult>& results) const;
    // Returns whether the mouse or a finger is over an object that receives pointer events.
    bool IsPointerOverObject(int pointerId = PointerEventData::mouseLeft) const;

    SceneObject* selected() const { return selected_.get(); }
    void SetSelected(SceneObject* object);

    // Sends an event to this object only. Returns false if none of its components handles it.
    //     EventSystem::Run(object, &PointerClickHandler::OnPointerClick, event);
    template <class Handler, class... A>
    static bool Run(SceneObject& object, void (Handler::*operation)(A...), std::type_identity_t<A>... arguments);
    // Returns the object or its nearest parent that handles this kind of event, or null.
    template <class Handler>
    static SceneObject* HandlerOf(SceneObject* object);
    // Sends an event to the object that HandlerOf returns, and returns that object.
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
    // Shared, because a handler may destroy the event system while the event is still in use.
    using Pointer = std::shared_ptr<PointerEventData>;
    Pointer PointerOf(int id, const Vec2& position);
    void Look(PointerEventData& pointer);
    void Enter(PointerEventData& pointer, SceneObject* object);
    void Press(PointerEventData& pointer);
    void Release(PointerEventData& pointer);
    void LetGo(PointerEventData& pointer);  // releases the pointer without a click or a drop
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

// Lets the graphics of its canvas receive pointer events, but only while the canvas is drawn: players must not touch what
// they can't see.
class GraphicRaycaster : public Component {
public:
    bool worksUnseen = false;  // receives them in any case, to keep them from everything behind it

    void Raycast(const Vec2& position, std::vector<RaycastResult>& results) const;
    static const std::vector<GraphicRaycaster*>& all();  // all enabled raycasters
    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(GraphicRaycaster, (Component), (), (), ())
};

// Converts between the screen and the plane of a rectangle. The result is empty or false if the camera doesn't see the
// plane there. The camera is null for overlay canvases.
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
