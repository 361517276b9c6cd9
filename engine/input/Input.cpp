#include "engine/input/Input.h"

#include <SDL.h>

#include <bitset>

#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/input/InputTrack.h"
#include "engine/render/Render.h"

namespace engine {

Signal<void(const KeyEvent&)> Input::keyEvents;

namespace {

constexpr float mouseAxis = 0.05f, wheelAxis = 0.1f;  // axis units per pixel, and per step of the wheel
constexpr size_t keyCount = size_t(KeyCode::Count);

struct Playback {
    InputTrack track;
    size_t next = 0;
    double start;
};

struct State {
    std::vector<InputEvent> waiting;
    std::bitset<keyCount> held, down, up;
    std::vector<KeyEvent> keys;
    std::vector<Touch> touches;
    std::vector<int64_t> fingers;  // the system's id for each entry of `touches`
    Vec2 mouse, mouseBefore, mouseDelta, scroll;
    std::string typed, composition;
    std::string unfinished;  // what an input method was composing when typing ended
    std::vector<Playback> playbacks;
    InputTrack* recording = nullptr;
    double recordingStart = 0;
    bool typing = false, wasTyping = false, wasComposing = false, hasMouse = false;
    float pixelRatio = 1;  // the window's pixel ratio, as of its most recent event
};
State& state() {
    static auto* state = new State;
    return *state;
}

bool IsEitherHeld(KeyCode left, KeyCode right) {
    return state().held[size_t(left)] || state().held[size_t(right)];
}

// Returns whether typed text belongs to a key command and must be ignored: on non-Latin layouts, letters are reported
// as text even while Control is held. Control and Alt together are AltGr, which types characters. Text from an input
// method is never ignored.
bool IsCommand() {
    return IsEitherHeld(KeyCode::LeftControl, KeyCode::RightControl) &&
           !IsEitherHeld(KeyCode::LeftAlt, KeyCode::RightAlt) && !state().wasComposing;
}

// Returns whether this text was typed with the right Control key, with which some layouts select additional Latin
// letters and symbols. Digits and punctuation marks don't count: unlike Latin letters, they are reported as text even if
// they are part of a command.
bool IsWrittenWithRightControl(const std::string& text) {
    const auto first = uint8_t(text.empty() ? 0 : text[0]);
    // in UTF-8, other Latin letters begin with a byte from 0xC2 to 0xCC, and most symbols with 0xC2 or 0xE2
    const bool isLetterOrSign = std::isalpha(first) || (first >= 0x80 && first < 0xCD) || first == 0xE2;
    return isLetterOrSign && state().held[size_t(KeyCode::RightControl)] && !state().held[size_t(KeyCode::LeftControl)];
}

// Returns whether an input method reports text that it was composing when typing ended. Korean and Japanese ones do so
// as soon as typing starts again, but whoever ended it has that text already. Long texts arrive in pieces.
bool IsRestOfComposition(const std::string& text) {
    std::string& unfinished = state().unfinished;
    const bool isRest = !unfinished.empty() && unfinished.starts_with(text);
    unfinished.erase(0, isRest ? text.size() : unfinished.npos);
    return isRest;
}

void Key(KeyCode code, bool down, bool repeat = false) {
    State& input = state();
    const size_t key = size_t(code);
    if (key == 0 || key >= keyCount) return;
    repeat |= down && code < KeyCode::Mouse0 && input.held[key];  // recorded input doesn't mark repeats
    if (code < KeyCode::Mouse0)
        input.keys.push_back({code, down, repeat, IsEitherHeld(KeyCode::LeftControl, KeyCode::RightControl),
                              IsEitherHeld(KeyCode::LeftShift, KeyCode::RightShift), input.typed.size()});
    if (repeat) return;
    input.held[key] = down;
    (down ? input.down : input.up)[key] = true;
}

// Returns the finger that caused an event, a constant for the mouse, or null for keys.
std::optional<int64_t> HandOf(const InputEvent& event) {
    constexpr int64_t mouse = std::numeric_limits<int64_t>::min();
    if (event.kind >= InputEvent::TouchDown && event.kind <= InputEvent::TouchCancel) return event.id;
    if (event.kind >= InputEvent::MouseMove && event.kind <= InputEvent::Scroll) return mouse;
    return std::nullopt;
}

// Applies the event of a finger. Returns false if the event has to wait for the next frame: each finger does one thing
// per frame, so that no quick tap is missed.
bool Finger(const InputEvent& event) {
    State& input = state();
    const auto place = std::find(input.fingers.begin(), input.fingers.end(), event.id);
    Touch* touch = place == input.fingers.end() ? nullptr : &input.touches[size_t(place - input.fingers.begin())];
    if (event.kind == InputEvent::TouchDown) {
        if (touch) return touch->phase != TouchPhase::Ended && touch->phase != TouchPhase::Canceled;
        Touch fresh;
        while (std::any_of(input.touches.begin(), input.touches.end(),
                           [&](const Touch& other) { return other.fingerId == fresh.fingerId; }))
            ++fresh.fingerId;
        fresh.position = fresh.startPosition = event.position;
        input.touches.push_back(fresh);
        input.fingers.push_back(event.id);
        return true;
    }
    if (!touch) return true;
    const bool ends = event.kind != InputEvent::TouchMove;
    if (touch->phase == TouchPhase::Began) return !ends && touch->position == event.position;
    if (touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Canceled) return true;
    touch->delta += event.position - touch->position;
    touch->position = event.position;
    touch->phase = !ends                               ? TouchPhase::Moved
                   : event.kind == InputEvent::TouchUp ? TouchPhase::Ended
                                                       : TouchPhase::Canceled;
    return true;
}

// Returns whether a mouse button was pressed or released in this frame. Further mouse events then wait for the next
// frame, so that listeners see the press and the release in separate frames, each with the pointer's position at that
// moment.
bool HasClicked() {
    const std::bitset<keyCount> clicks = state().down | state().up;
    return clicks[size_t(KeyCode::Mouse0)] || clicks[size_t(KeyCode::Mouse1)] || clicks[size_t(KeyCode::Mouse2)];
}

bool Apply(const InputEvent& event) {
    State& input = state();
    input.hasMouse |= event.kind >= InputEvent::MouseMove && event.kind <= InputEvent::Scroll;
    switch (event.kind) {
        case InputEvent::KeyDown:
            Key(KeyCode(event.id), true, event.repeat);
            if (input.typing) input.unfinished.clear();  // the text that follows is typed with this key
            break;
        case InputEvent::KeyUp:
            Key(KeyCode(event.id), false);
            break;
        case InputEvent::MouseMove:
            if (HasClicked()) return false;
            input.mouse = event.position;
            break;
        case InputEvent::MouseDown:
        case InputEvent::MouseUp:
            if (HasClicked()) return false;
            input.mouse = event.position;
            Key(KeyCode(int(KeyCode::Mouse0) + int(std::clamp<int64_t>(event.id, 0, 6))),
                event.kind == InputEvent::MouseDown);
            break;
        case InputEvent::Scroll:
            input.scroll += event.position;
            break;
        case InputEvent::Typed:
            if (IsRestOfComposition(event.text)) break;
            if (IsWrittenWithRightControl(event.text)) {
                // the right Control selected this character, so the key press wasn't a command
                if (!input.keys.empty()) input.keys.back().control = false;
            } else if (IsCommand()) {
                break;
            }
            input.typed += event.text;
            input.composition.clear();
            break;
        case InputEvent::Composing:
            input.composition = event.text;
            input.wasComposing |= !event.text.empty();
            if (!event.text.empty()) input.unfinished.clear();
            break;
        case InputEvent::None:
            break;
        default:
            return Finger(event);
    }
    return true;
}

void TidyTouches() {
    State& input = state();
    for (size_t i = input.touches.size(); i-- > 0;) {
        Touch& touch = input.touches[i];
        if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
            input.touches.erase(input.touches.begin() + ptrdiff_t(i));
            input.fingers.erase(input.fingers.begin() + ptrdiff_t(i));
            continue;
        }
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
}

void FollowFirstFinger() {
    State& input = state();
    if (input.touches.empty()) return;
    input.hasMouse = false;
    const Touch& touch = input.touches.front();
    input.mouse = touch.position;
    if (touch.phase == TouchPhase::Began) input.mouseBefore = touch.position;
    const bool ends = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    // A finger that has become the first one only after another was lifted never pressed the button.
    if (touch.phase == TouchPhase::Began || (ends && input.held[size_t(KeyCode::Mouse0)])) Key(KeyCode::Mouse0, !ends);
}

void FeedPlaybacks() {
    State& input = state();
    const double now = Time::exactUnscaledTime();
    for (Playback& playback : input.playbacks)
        while (playback.next < playback.track.entries.size() &&
               playback.start + playback.track.entries[playback.next].time <= now + 1e-6)
            input.waiting.push_back(playback.track.entries[playback.next++].event);
    std::erase_if(input.playbacks,
                  [](const Playback& playback) { return playback.next == playback.track.entries.size(); });
}

}  // namespace

// Cancels all touches when the application pauses: a phone call interrupts them, and not every phone reports that.
static void LiftFingers(bool rests) {
    if (!rests) return;
    const State& input = state();
    for (size_t i = 0; i < input.fingers.size(); ++i)
        Input::Take({.kind = InputEvent::TouchCancel, .id = input.fingers[i], .position = input.touches[i].position});
    // Touches that no frame has seen yet are canceled, too.
    for (const InputEvent& event : std::vector(input.waiting))
        if (event.kind == InputEvent::TouchDown)
            Input::Take({.kind = InputEvent::TouchCancel, .id = event.id, .position = event.position});
}

// Releases the mouse buttons when the window loses the focus, since their release may never be reported. A press that
// no frame has seen yet is dropped: followed by a release, it would become a click.
static void LetGoOfMouse() {
    State& input = state();
    Vec2 pointer = input.mouse;  // the latest position, including waiting events
    for (const InputEvent& event : input.waiting)
        if (event.kind >= InputEvent::MouseMove && event.kind <= InputEvent::MouseUp) pointer = event.position;
    for (int64_t button = 0; button <= int(KeyCode::Mouse6) - int(KeyCode::Mouse0); ++button) {
        const auto last = std::find_if(input.waiting.rbegin(), input.waiting.rend(), [&](const InputEvent& event) {
            return (event.kind == InputEvent::MouseDown || event.kind == InputEvent::MouseUp) && event.id == button;
        });
        if (last == input.waiting.rend()) {
            if (input.held[size_t(KeyCode::Mouse0) + size_t(button)])
                Input::Take({.kind = InputEvent::MouseUp, .id = button, .position = pointer});
        } else if (last->kind == InputEvent::MouseDown) {
            *last = {.kind = InputEvent::MouseMove, .position = last->position};
        }
    }
}

void Input::Install(World& world) {
    Reset();
    world.pausing.Add(&LiftFingers);
    world.OnPhase(Phase::Begin, "input", [] { Advance(); });
}

void Input::Listen(Window& window) {
    window.events.Add([&window](const SDL_Event& event) { Take(event, window.pixelRatio()); });
}

void Input::Take(const SDL_Event& event, float pixelRatio) {
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LetGoOfMouse();
    // The game may render at a lower resolution than the window's.
    const Device* device = Device::current();
    const float coarser = device && device->width() > 0 ? float(Render::screenWidth()) / float(device->width()) : 1;
    state().pixelRatio = pixelRatio * coarser;
    InputEvent taken = InputEvent::From(event, Render::screenWidth(), Render::screenHeight(), state().pixelRatio);
    if (taken.kind != InputEvent::None) Take(std::move(taken));
}

void Input::Take(InputEvent event) {
    State& input = state();
    if (input.recording)
        input.recording->entries.push_back({float(Time::exactUnscaledTime() - input.recordingStart), event});
    input.waiting.push_back(std::move(event));
}

void Input::Advance() {
    State& input = state();
    input.wasTyping = input.typing;
    input.wasComposing = !input.composition.empty();
    FeedPlaybacks();
    input.down.reset();
    input.up.reset();
    input.keys.clear();
    input.typed.clear();
    input.scroll = {};
    input.mouseBefore = input.mouse;
    TidyTouches();
    std::vector<InputEvent> events = std::exchange(input.waiting, {});
    // Fingers (or the mouse) with an event that must wait for the next frame; their later events then wait, too.
    std::vector<int64_t> busy;
    for (InputEvent& event : events) {
        const std::optional<int64_t> hand = HandOf(event);
        const bool waits = hand && std::find(busy.begin(), busy.end(), *hand) != busy.end();
        if (!waits && Apply(event)) continue;
        if (!waits) busy.push_back(*hand);
        input.waiting.push_back(std::move(event));
    }
    FollowFirstFinger();
    input.mouseDelta = input.mouse - input.mouseBefore;
    for (size_t i = 0; i < input.keys.size(); ++i) {
        const KeyEvent event = input.keys[i];
        keyEvents.Fire(event);
    }
}

void Input::Reset() {
    state() = State();
}

static bool Has(const std::bitset<keyCount>& keys, KeyCode key) {
    return size_t(key) < keyCount && keys[size_t(key)];
}
bool Input::IsHeld(KeyCode key) {
    return Has(state().held, key) || Has(state().down, key);
}
bool Input::IsDown(KeyCode key) {
    return Has(state().down, key);
}
bool Input::IsUp(KeyCode key) {
    return Has(state().up, key);
}
bool Input::anyKey() {
    return (state().held | state().down).any() || !state().touches.empty();
}
bool Input::anyKeyDown() {
    const std::vector<Touch>& touches = state().touches;
    return state().down.any() || std::any_of(touches.begin(), touches.end(),
                                             [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}
const std::vector<KeyEvent>& Input::keys() {
    return state().keys;
}

const Vec2& Input::mousePosition() {
    return state().mouse;
}
bool Input::hasMouse() {
    return state().hasMouse;
}
const Vec2& Input::mouseDelta() {
    return state().mouseDelta;
}
const Vec2& Input::scroll() {
    return state().scroll;
}
float Input::Axis(std::string_view name) {
    if (name == "Mouse X") return mouseDelta().x * mouseAxis;
    if (name == "Mouse Y") return mouseDelta().y * mouseAxis;
    return name == "Mouse ScrollWheel" ? scroll().y * wheelAxis : 0;
}

const std::vector<Touch>& Input::touches() {
    return state().touches;
}

const std::string& Input::typedText() {
    return state().typed;
}
const std::string& Input::composition() {
    return state().composition;
}
void Input::StartTyping() {
    state().typing = true;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();
}
void Input::StopTyping() {
    state().typing = false;
    if (!state().composition.empty()) state().unfinished = std::exchange(state().composition, {});
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}
void Input::SetTypingPlace(const Rect& place) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    const Vec2 corner = Vec2{place.x, float(Render::screenHeight()) - place.yMax()} / state().pixelRatio,
               size = place.size() / state().pixelRatio;
    const SDL_Rect rect{int(corner.x), int(corner.y), int(size.x), int(size.y)};
    SDL_SetTextInputRect(&rect);
}
bool Input::typing() {
    return state().typing;
}
bool Input::keysAreTyped() {
    return state().typing || state().wasTyping;
}

void Input::Play(const InputTrack& track) {
    state().playbacks.push_back({track, 0, Time::exactUnscaledTime()});
}
bool Input::playing() {
    return !state().playbacks.empty();
}
void Input::Record(InputTrack* track) {
    state().recording = track;
    state().recordingStart = Time::exactUnscaledTime();
}

}  // namespace engine
