#include "sample/play/Play.h"

#include "client/effects/sound/SoundManager.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/scene/camera/CineMapCameraInput.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/input/TapDistance.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/platform/Platform.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/events/EventSystem.h"

namespace sample {

using namespace engine;

// Tells the valley's scripts how the player plays: by touches, a mouse or a keyboard.
struct Glass {
    // True once the player has used a finger. Hints then speak of touches, and buttons show no keys.
    static bool isTouched() { return Platform::isMobile() || wasTouched; }
    // Returns true if a finger turns the view instead of tapping the ground. On desktops, returns true for every finger
    // until it is lifted; otherwise the hero would follow the finger, as he follows a held mouse button.
    static bool isSwiped() {
        const std::vector<Touch>& fingers = Input::touches();
        return std::any_of(fingers.begin(), fingers.end(), [](const Touch& finger) {
            return finger.phase == TouchPhase::Ended ? Distance(finger.startPosition, finger.position) > TapDistance()
                                                     : !Platform::isMobile();
        });
    }

    // Returns the place of the finger that was just lifted, or of the mouse. Meanwhile, another finger may hold a button.
    static Vec2 Tapped() {
        for (const Touch& finger : Input::touches())
            if (finger.phase == TouchPhase::Ended) return finger.position;
        return Input::mousePosition();
    }

    // Returns true for a quick series of taps on a button. If a window has closed at the first one, the others meet the
    // ground or the map behind it, but aren't meant for them.
    static bool isTappedAgain() {
        constexpr float longestPause = 0.5f;  // seconds
        // a finger doesn't hit the same place each time
        const float now = Time::unscaledTime(), spread = 3 * TapDistance();
        if (now > tapTime + longestPause || Distance(Tapped(), tapPlace) > spread) return false;
        tapTime = now;
        return true;
    }

    // Returns whether a click or tap on a part of the object has begun in this frame.
    static bool isPressed(const SceneObject& object) {
        std::vector<RaycastResult> met;
        const EventSystem* events = EventSystem::current();
        if (events && Input::IsMouseDown(0)) events->RaycastAll(Input::mousePosition(), met);
        return !met.empty() && met[0].object->transform().IsChildOf(object.transform());
    }

    // Returns the keys that move the hero, such as "W A S D".
    static std::string walkingKeys() {
        std::string keys;
        for (const char* action : {"goforward", "goleft", "goback", "goright"})
            for (auto& [code, binding] : client::PCKeyBoard::KeyCodeMap())
                if (binding.key == action) keys += (keys.empty() ? "" : " ") + client::PCKeyBoard::GetCodeName(code);
        return keys;
    }

    // Called every frame. On desktops, the mouse turns the map's camera at first. After a touch, the fingers turn it
    // instead, until the right mouse button is held.
    static void Watch() {
        using Eye = client::CineMapCameraEasyTouchInputAxisProvider;
        const bool byFinger = !Input::touches().empty();
        wasTouched |= byFinger;
        if (!Eye::Instance || Platform::isMobile() || (!byFinger && !Input::IsMouseHeld(1))) return;
        const auto axes = byFinger ? Eye::AxisOperate::Swipe : Eye::AxisOperate::Mouse;
        if (Eye::Instance->xAxisOper() == axes) return;
        Eye::Instance->SetXAxisOper(axes);
        Eye::Instance->SetYAxisOper(axes);
        Eye::Instance->SetZoomOper(byFinger ? Eye::ZoomOperate::Pinch : Eye::ZoomOperate::MouseScrollWheel);
    }
    static inline bool wasTouched = false;
    static inline float tapTime = -1;  // when a button was last clicked or tapped again, and where it was clicked
    static inline Vec2 tapPlace;
    BOOST_DESCRIBE_CLASS(Glass, (), (isTouched, isSwiped, isTappedAgain, isPressed, walkingKeys, Watch), (), ())
};

// Called for each click on a button.
static void HearButton() {
    Glass::tapTime = Time::unscaledTime();
    Glass::tapPlace = Glass::Tapped();
    if (client::SoundManager* sounds = client::SoundManager::Instance()) sounds->PlayPreloadEffect("Click");
}

void InstallPlay() {
    Button::anyClick.AddUnique(&HearButton);
    Register<Glass>("sample.Glass");
    OfferToScripts<Glass>();
}

}  // namespace sample
