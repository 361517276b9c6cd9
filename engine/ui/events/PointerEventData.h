// What a control hears of a pointer, and the interfaces by which it hears it.
//
//     class Lever : public Component, public PointerDownHandler {
//         void OnPointerDown(PointerEventData& event) override { Pull(event.position); }
//     };
//
// An event goes to the thing that was met or its nearest parent that handles this kind.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/math/Shapes.h"

namespace engine {

class Camera;
class Graphic;

struct RaycastResult {
    Ref<SceneObject> object;
    Ref<Camera> camera;  // through which it was met; none over everything
    Vec3 worldPosition;
    float cameraDepth = 0;  // what lies in front comes first, by these in turn
    int sortingLayer = 0, sortingOrder = 0;
    float nearness = 0;  // of the canvas: the less, the farther from the camera
    int depth = 0;       // in the canvas
};

struct PointerEventData {
    static constexpr int mouseLeft = -1, mouseRight = -2, mouseMiddle = -3;
    int pointerId = mouseLeft;                         // fingers count from 0
    Vec2 position, pressPosition, delta, scrollDelta;  // pixels from the lower left
    RaycastResult pointerCurrentRaycast, pointerPressRaycast;
    Ref<Camera> pressCamera;
    Ref<SceneObject> pointerEnter, pointerPress, rawPointerPress, pointerClick, pointerDrag;
    bool eligibleForClick = false, dragging = false;
    bool useDragThreshold = true;
    int clickCount = 0;
    float clickTime = 0;

    // A handler marks what nobody else should act on.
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
ENGINE_HANDLER(InitializeDragHandler, OnInitializeDrag);  // pressed, and a drag may follow
ENGINE_HANDLER(BeginDragHandler, OnBeginDrag);
ENGINE_HANDLER(DragHandler, OnDrag);
ENGINE_HANDLER(EndDragHandler, OnEndDrag);
ENGINE_HANDLER(DropHandler, OnDrop);
ENGINE_HANDLER(ScrollHandler, OnScroll);

#undef ENGINE_HANDLER

// What keys do to the selected thing.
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
