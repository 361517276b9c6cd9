#include "engine/ui/events/EventSystem.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/TapDistance.h"

namespace engine {

static std::vector<EventSystem*>& Systems() {
    static auto* systems = new std::vector<EventSystem*>;
    return *systems;
}
EventSystem* EventSystem::current() {
    return Systems().empty() ? nullptr : Systems().back();
}

// The pointer whose events are sent at the moment. If a handler disables the event system, this pointer is released
// only after all handlers have run.
static const PointerEventData* served = nullptr;

void EventSystem::OnEnable() {
    EventSystem* before = current();
    Systems().push_back(this);
    if (before) before->ForgetAll();
    Gestures::pickInterface = [](const Vec2& position) -> SceneObject* {
        if (!current()) return nullptr;
        std::vector<RaycastResult> results;
        current()->RaycastAll(position, results);
        return results.empty() ? nullptr : results[0].object.get();
    };
}
void EventSystem::OnDisable() {
    std::erase(Systems(), this);
    ForgetAll();
}

void EventSystem::ForgetAll() {
    // Sends the events that end a touch or a drag: otherwise an on-screen joystick would stay deflected for ever.
    for (const Pointer& pointer : std::exchange(pointers_, {}))
        if (pointer.get() != served) Forget(*pointer);
}

void EventSystem::Report(const Component& component, const std::exception& error) {
    LogException(error, fmt::format("an event of {}", component.Describe()));
}

void EventSystem::OnApplicationFocus(bool focused) {
    if (focused) return;
    // Releases all pointers now: while another window has the focus, the program isn't notified of releases.
    for (const Pointer& pointer : std::vector(pointers_)) LetGo(*pointer);
}

void EventSystem::SetSelected(SceneObject* object) {
    if (selected_.get() == object) return;
    Ref<SceneObject> before = std::exchange(selected_, Ref<SceneObject>(object));
    if (before) Run(*before, &SelectHandler::OnDeselect);
    if (selected_ && selected_.get() == object) Run(*selected_, &SelectHandler::OnSelect);
}

// ---- pointers

namespace {
struct FollowedPointer : PointerEventData {
    std::vector<Ref<SceneObject>> entered;  // objects that have received OnPointerEnter, the innermost first
};
}  // namespace

EventSystem::Pointer EventSystem::PointerOf(int id, const Vec2& position) {
    for (const Pointer& pointer : pointers_)
        if (pointer->pointerId == id) return pointer;
    Pointer pointer = pointers_.emplace_back(std::make_shared<FollowedPointer>());
    pointer->pointerId = id;
    pointer->position = position;
    return pointer;
}

bool EventSystem::IsPointerOverObject(int pointerId) const {
    return std::any_of(pointers_.begin(), pointers_.end(),
                       [&](auto& pointer) { return pointer->pointerId == pointerId && pointer->pointerEnter; });
}

void EventSystem::Look(PointerEventData& pointer) {
    static std::vector<RaycastResult> results;
    results.clear();
    RaycastAll(pointer.position, results);
    pointer.pointerCurrentRaycast = results.empty() ? RaycastResult() : results[0];
}

static bool Holds(const SceneObject& outer, const SceneObject& inner) {
    return inner.transform().IsChildOf(outer.transform());
}

// Sends enter and exit events to the objects and all of their parents, except for the parents that both objects have in
// common. The previous object may no longer exist, and handlers may cause the pointer to be released.
void EventSystem::Enter(PointerEventData& pointer, SceneObject* object) {
    std::vector<Ref<SceneObject>>& entered = static_cast<FollowedPointer&>(pointer).entered;
    if (pointer.pointerEnter.get() == object && (object || entered.empty())) return;
    pointer.pointerEnter = object;
    std::vector<Ref<SceneObject>> left, coming;
    std::erase_if(entered, [&](const Ref<SceneObject>& each) {
        if (each && object && Holds(*each, *object)) return false;
        left.push_back(each);
        return true;
    });
    for (Transform* at = object ? &object->transform() : nullptr; at; at = at->parent())
        if (!Contains(entered, Ref<SceneObject>(&at->sceneObject()))) coming.push_back(&at->sceneObject());
    for (const Ref<SceneObject>& each : left)
        if (each) Run(*each, &PointerExitHandler::OnPointerExit, pointer);
    for (size_t i = 0; i < coming.size() && pointer.pointerEnter.get() == object; ++i) {
        if (!coming[i] || Contains(entered, coming[i])) continue;
        entered.insert(entered.begin() + ptrdiff_t(std::min(i, entered.size())), coming[i]);
        Run(*coming[i], &PointerEnterHandler::OnPointerEnter, pointer);
    }
}

void EventSystem::Press(PointerEventData& pointer) {
    SceneObject* met = pointer.pointerCurrentRaycast.object.get();
    pointer.eligibleForClick = true;
    pointer.dragging = false;
    pointer.useDragThreshold = true;
    pointer.used = false;
    pointer.pressPosition = pointer.position;
    pointer.pressCamera = pointer.pointerCurrentRaycast.camera;
    Enter(pointer, met);
    // The selected object is deselected when something else is touched. The other mouse buttons may turn the view while the
    // user types.
    const bool selects =
        pointer.pointerId != PointerEventData::mouseRight && pointer.pointerId != PointerEventData::mouseMiddle;
    if (selects && HandlerOf<SelectHandler>(met) != selected_.get()) SetSelected(nullptr);
    Ref<SceneObject> start = met;
    SceneObject* pressed = RunUpwards(met, &PointerDownHandler::OnPointerDown, pointer);
    SceneObject* click = HandlerOf<PointerClickHandler>(start.get());
    if (!pressed) pressed = click;
    const float now = Time::unscaledTime();
    pointer.clickCount =
        click && click == pointer.pointerClick.get() && now - pointer.clickTime < 0.3f ? pointer.clickCount + 1 : 1;
    pointer.clickTime = now;
    pointer.pointerPress = pressed;
    pointer.pointerClick = click;
    pointer.pointerDrag = HandlerOf<DragHandler>(start.get());
    if (pointer.pointerDrag) Run(*pointer.pointerDrag, &InitializeDragHandler::OnInitializeDrag, pointer);
}

void EventSystem::Drag(PointerEventData& pointer) {
    if (!pointer.pointerDrag || pointer.delta.sqrLength() == 0) return;
    if (!pointer.dragging) {
        const float slip = std::max(pixelDragThreshold, TapDistance());
        if (pointer.useDragThreshold && (pointer.position - pointer.pressPosition).length() < slip) return;
        pointer.dragging = true;
        Run(*pointer.pointerDrag, &BeginDragHandler::OnBeginDrag, pointer);
        if (pointer.pointerPress.get() != pointer.pointerDrag.get()) {
            if (pointer.pointerPress) Run(*pointer.pointerPress, &PointerUpHandler::OnPointerUp, pointer);
            pointer.eligibleForClick = false;
            pointer.pointerPress = pointer.pointerClick = nullptr;
        }
    }
    if (!pointer.dragging || !pointer.pointerDrag) return;
    // While pinching a map, the player may rest one finger on it. That finger doesn't count as a click.
    for (const Pointer& other : pointers_)
        if (other.get() != &pointer && other->pointerDrag == pointer.pointerDrag) other->eligibleForClick = false;
    Run(*pointer.pointerDrag, &DragHandler::OnDrag, pointer);
}

void EventSystem::Release(PointerEventData& pointer) {
    SceneObject* met = pointer.pointerCurrentRaycast.object.get();
    if (pointer.pointerPress) Run(*pointer.pointerPress, &PointerUpHandler::OnPointerUp, pointer);
    if (pointer.eligibleForClick && pointer.pointerClick &&
        HandlerOf<PointerClickHandler>(met) == pointer.pointerClick.get())
        Run(*pointer.pointerClick, &PointerClickHandler::OnPointerClick, pointer);
    else if (pointer.dragging && pointer.pointerDrag)
        RunUpwards(pointer.pointerCurrentRaycast.object.get(), &DropHandler::OnDrop, pointer);
    if (pointer.dragging && pointer.pointerDrag) Run(*pointer.pointerDrag, &EndDragHandler::OnEndDrag, pointer);
    pointer.eligibleForClick = pointer.dragging = false;
    pointer.pointerPress = pointer.pointerDrag = nullptr;
    if (pointer.pointerId >= 0) Enter(pointer, nullptr);  // a finger has gone, but a mouse stays where it is
}

void EventSystem::LetGo(PointerEventData& pointer) {
    pointer.eligibleForClick = false;
    pointer.pointerCurrentRaycast = {};  // so that no object receives a drop
    pointer.Use();
    Release(pointer);
}

// Releases the pointer and sends exit events: otherwise the object under it would stay highlighted for ever.
void EventSystem::Forget(PointerEventData& pointer) {
    LetGo(pointer);
    Enter(pointer, nullptr);
}

// ---- once per frame

void EventSystem::Update() {
    if (current() != this) return;
    if (!Input::touches().empty())
        TakeTouches();
    else if (Input::hasMouse())
        TakeMouse();
    TakeKeys();
}

void EventSystem::TakeMouse() {
    const Vec2 position = Input::mousePosition(), delta = Input::mouseDelta();
    RaycastResult met;
    for (int button = 0; button < 3 && current() == this; ++button) {
        const Pointer kept = PointerOf(PointerEventData::mouseLeft - button, position);
        PointerEventData& pointer = *kept;
        served = &pointer;
        pointer.position = position;
        pointer.delta = delta;
        pointer.scrollDelta = Input::scroll();
        if (button == 0) {
            Look(pointer);
            met = pointer.pointerCurrentRaycast;
        }
        pointer.pointerCurrentRaycast = met;
        if (Input::IsMouseDown(button)) Press(pointer);
        if (button == 0) {
            Enter(pointer, met.object.get());
            if (pointer.scrollDelta.sqrLength() > 0) RunUpwards(met.object.get(), &ScrollHandler::OnScroll, pointer);
        }
        Drag(pointer);
        if (Input::IsMouseUp(button)) Release(pointer);
        served = nullptr;
        if (!Contains(pointers_, kept)) Forget(pointer);
    }
}

void EventSystem::TakeTouches() {
    const std::vector<Touch> touches = Input::touches();
    for (const Touch& touch : touches) {
        if (current() != this) return;
        const Pointer kept = PointerOf(touch.fingerId, touch.position);
        PointerEventData& pointer = *kept;
        served = &pointer;
        pointer.position = touch.position;
        pointer.delta = touch.delta;
        Look(pointer);
        if (touch.phase == TouchPhase::Began)
            Press(pointer);
        else
            Enter(pointer, pointer.pointerCurrentRaycast.object.get());
        Drag(pointer);
        if (touch.phase == TouchPhase::Ended) Release(pointer);
        if (touch.phase == TouchPhase::Canceled) LetGo(pointer);
        served = nullptr;
        if (!Contains(pointers_, kept)) Forget(pointer);
    }
    // Mouse buttons that were pressed before touches took over are released here.
    for (const Pointer& pointer : std::vector(pointers_))
        if (pointer->pointerId < 0 && Input::IsMouseUp(PointerEventData::mouseLeft - pointer->pointerId))
            LetGo(*pointer);
}

void EventSystem::TakeKeys() {
    for (size_t i = 0; sendsNavigation && selected_ && i < Input::keys().size(); ++i) {
        const KeyEvent key = Input::keys()[i];
        if (!key.down) continue;
        if (key.code == KeyCode::Return || key.code == KeyCode::KeypadEnter)
            Run(*selected_, &SubmitHandler::OnSubmit);
        else if (key.code == KeyCode::Escape)
            Run(*selected_, &CancelHandler::OnCancel);
        else if (key.code == KeyCode::LeftArrow)
            Run(*selected_, &MoveHandler::OnMove, MoveDirection::Left);
        else if (key.code == KeyCode::RightArrow)
            Run(*selected_, &MoveHandler::OnMove, MoveDirection::Right);
        else if (key.code == KeyCode::UpArrow)
            Run(*selected_, &MoveHandler::OnMove, MoveDirection::Up);
        else if (key.code == KeyCode::DownArrow)
            Run(*selected_, &MoveHandler::OnMove, MoveDirection::Down);
    }
}

}  // namespace engine
