#include "sample/play/Play.h"

#include "client/effects/sound/SoundManager.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/scene/camera/CineMapCameraInput.h"
#include "engine/input/Input.h"
#include "engine/input/TapDistance.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/platform/Platform.h"
#include "engine/ui/controls/Button.h"

namespace sample {

using namespace engine;

// Tells the valley's scripts how the player plays: by touches, a mouse or a keyboard.
struct Glass {
    // True once the player has used a finger. Hints then speak of touches, and buttons show no keys.
    static bool isTouched() { return Platform::isMobile() || wasTouched; }
    static bool isWritten() { return Input::keysAreTyped(); }
    // Returns true if a finger turns the view instead of tapping the ground. On desktops, returns true for every finger
    // until it is lifted; otherwise the hero would follow the finger, as he follows a held mouse button.
    static bool isSwiped() {
        const std::vector<Touch>& fingers = Input::touches();
        return std::any_of(fingers.begin(), fingers.end(), [](const Touch& finger) {
            return finger.phase == TouchPhase::Ended ? Distance(finger.startPosition, finger.position) > TapDistance()
                                                     : !Platform::isMobile();
        });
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
    BOOST_DESCRIBE_CLASS(Glass, (), (isTouched, isWritten, isSwiped, walkingKeys, Watch), (), ())
};

static void HearButton() {
    if (client::SoundManager* sounds = client::SoundManager::Instance()) sounds->PlayPreloadEffect("Click");
}

void InstallPlay() {
    Button::anyClick.AddUnique(&HearButton);
    Register<Glass>("sample.Glass");
    OfferToScripts<Glass>();
}

}  // namespace sample
