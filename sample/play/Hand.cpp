#include "sample/play/Hand.h"

#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace sample {
namespace {

void Finger(InputEvent::Kind kind, const Vec2& place) {
    if (Hand::hasMouse)
        kind = kind == InputEvent::TouchDown ? InputEvent::MouseDown
               : kind == InputEvent::TouchUp ? InputEvent::MouseUp
                                             : InputEvent::MouseMove;
    Input::Take({.kind = kind, .position = place});
}

template <class Condition>
Sequence Until(Condition isSo, float seconds, std::string story) {
    const double end = Time::time() + seconds;
    while (!isSo()) {
        if (Time::time() > end) throw Failure(fmt::format("after {} seconds, the object {}", seconds, story));
        co_await NextFrame();
    }
}

}  // namespace

bool Hand::Sees(const std::string& path) {
    return SceneObject::Find(path) != nullptr;
}

Sequence Hand::See(std::string path, float seconds) {
    co_await Until([path] { return Sees(path); }, seconds, path + " still doesn't exist");
}
Sequence Hand::Miss(std::string path, float seconds) {
    co_await Until([path] { return !Sees(path); }, seconds, path + " still exists");
}

std::optional<Vec2> Hand::PlaceOf(const std::string& path) {
    SceneObject* object = SceneObject::Find(path);
    const RectTransform* rect = object ? RectTransform::From(&object->transform()) : nullptr;
    const Canvas* canvas = rect ? Canvas::Above(*rect) : nullptr;
    if (!canvas || !EventSystem::current()) return std::nullopt;
    const auto corners = rect->worldCorners();
    const Vec2 place = ScreenPlace::Of((corners[0] + corners[2]) * 0.5f, canvas->camera());
    std::vector<RaycastResult> met;
    EventSystem::current()->RaycastAll(place, met);
    const bool isInFront = !met.empty() && met[0].object && met[0].object->transform().IsChildOf(*rect);
    return isInFront ? std::optional(place) : std::nullopt;
}

// Waits until the object can be touched and lies still, since windows slide in. Then stores its middle in `place`.
Sequence Hand::Reach(std::string path, float seconds, Vec2* place) {
    std::optional<Vec2> last;
    auto isStill = [=]() mutable {
        const std::optional<Vec2> now = PlaceOf(path);
        const bool still = now && last && Distance(*now, *last) < 0.5f;
        last = now;
        if (still) *place = *now;
        return still;
    };
    co_await Until(isStill, seconds, path + " still can't be touched");
}

Sequence Hand::Touch(std::string path, float seconds) {
    Vec2 place;
    co_await Reach(path, seconds, &place);
    co_await Rest(place);
}

Sequence Hand::Rest(Vec2 place, float seconds) {
    Finger(InputEvent::TouchDown, place);
    co_await Seconds(seconds);
    Finger(InputEvent::TouchUp, place);
    co_await Seconds(moment);
}

Sequence Hand::Swipe(std::string path, Vec2 way) {
    constexpr int steps = 8;
    Vec2 place;
    co_await Reach(path, patience, &place);
    Finger(InputEvent::TouchDown, place);
    for (int step = 1; step <= steps; ++step) {
        co_await NextFrame();
        Finger(InputEvent::TouchMove, place + way * (float(step) / steps));
    }
    co_await Seconds(moment);
    Finger(InputEvent::TouchUp, place + way);
    co_await NextFrame();
}

Sequence Hand::Press(KeyCode key, float seconds) {
    Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(key)});
    co_await Seconds(seconds);
    Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(key)});
    co_await Seconds(moment);
}

// Types into the text field that has the focus.
Sequence Hand::Type(std::string text) {
    Input::Take({.kind = InputEvent::Typed, .text = text});
    co_await Seconds(moment);
}

}  // namespace sample
