// The data of a pointer event, and the interfaces by which components handle such events.
//
//     class Lever : public Component, public PointerDownHandler {
//         void OnPointerDown(PointerEventData& event) override { Pull(event.position); }
//     };
//
// An event goes to the object under the pointer, or to its nearest parent that handles this kind of event.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/math/Shapes.h"

namespace engine {

class Camera;
class Graphic;

struct RaycastResult {
    Ref<SceneObject> object;
    Ref<Camera> camera;  // the camera through which the object is seen; null for overlay canvases
    Vec3 worldPosition;
    float cameraDepth = 0;  // The values from here on decide, in this order, which result is in front.
    int sortingLayer = 0, sortingOrder = 0;
    float nearness = 0;  // nearness of the canvas; smaller values are farther from the camera
    int depth = 0;       // drawing order within the canvas
};

struct PointerEventData {
    static constexpr int mouseLeft = -1, mouseRight = -2, mouseMiddle = -3;
    int pointerId = mouseLeft;                         // 0 or above: a finger; below 0: a mouse button
    Vec2 position, pressPosition, delta, scrollDelta;  // pixels from the lower left
    RaycastResult pointerCurrentRaycast;
    Ref<Camera> pressCamera;
    Ref<SceneObject> pointerEnter, pointerPress, pointerClick, pointerDrag;
    bool eligibleForClick = false, dragging = false;
    bool useDragThreshold = true;
    int clickCount = 0;
    float clickTime = 0;

    // Set by a handler if nobody else should react to the event.
    bool used = false;
    void Use() { used = true; }

    BOOST_DESCRIBE_CLASS(PointerEventData, (),
                         (pointerId, position, pressPosition, delta, scrollDelta, pointerEnter, pointerPress,
                          pointerDrag, dragging, clickCount),
                         (), ())
};

enum class MoveDirection { Left, Up, Right, Down, None };
BOOST_DESCRIBE_ENUM(MoveDirection, Left, Up, Right, Down, None)

#define ENGINE_HANDLER(Name, Operation)                      \
    class Name {                                             \
    public:                                                  \
        virtual void Operation(PointerEventData& event) = 0; \
                                                             \
    protected:                                               \
        ~Name() = default;                                   \
    }

ENGINE_HANDLER(PointerDownHandler, OnPointerDown);
ENGINE_HANDLER(PointerUpHandler, OnPointerUp);
ENGINE_HANDLER(PointerClickHandler, OnPointerClick);
ENGINE_HANDLER(PointerEnterHandler, OnPointerEnter);
ENGINE_HANDLER(PointerExitHandler, OnPointerExit);
// called when the object is pressed, before it is known whether a drag follows
ENGINE_HANDLER(InitializeDragHandler, OnInitializeDrag);
ENGINE_HANDLER(BeginDragHandler, OnBeginDrag);
ENGINE_HANDLER(DragHandler, OnDrag);
ENGINE_HANDLER(EndDragHandler, OnEndDrag);
ENGINE_HANDLER(DropHandler, OnDrop);
ENGINE_HANDLER(ScrollHandler, OnScroll);

#undef ENGINE_HANDLER

// Handlers for the selected object, and for keys that are sent to it.
class SelectHandler {
public:
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;

protected:
    ~SelectHandler() = default;
};
class SubmitHandler {
public:
    virtual void OnSubmit() = 0;

protected:
    ~SubmitHandler() = default;
};
class CancelHandler {
public:
    virtual void OnCancel() = 0;

protected:
    ~CancelHandler() = default;
};
class MoveHandler {
public:
    virtual void OnMove(MoveDirection direction) = 0;

protected:
    ~MoveHandler() = default;
};

}  // namespace engine
