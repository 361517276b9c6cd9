#include "sample/play/Play.h"

#include "client/effects/sound/SoundManager.h"
#include "client/scene/camera/CineMapCameraInput.h"
#include "engine/input/Input.h"
#include "engine/input/TapDistance.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/platform/Platform.h"
#include "engine/ui/controls/Button.h"

namespace sample {

using namespace engine;

// What the valley's scripts ask about the device.
struct Glass {
    // Somebody plays with fingers: hints speak of touches then, and buttons need no letters.
    static bool isTouched() { return Platform::isMobile() || wasTouched; }
    static bool isWritten() { return Input::keysAreTyped(); }
    // A finger turns the view and doesn't tap. Elsewhere than on phones it would lead him like a mouse while it does.
    static bool isSwiped() {
        const std::vector<Touch>& fingers = Input::touches();
        return std::any_of(fingers.begin(), fingers.end(), [](const Touch& finger) {
            return finger.phase == TouchPhase::Ended ? Distance(finger.startPosition, finger.position) > TapDistance()
                                                     : !Platform::isMobile();
        });
    }

    // Every frame. Elsewhere than on phones the map's camera follows the mouse: whoever lays a finger on the glass
    // turns it by that, until he takes the mouse again.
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
    BOOST_DESCRIBE_CLASS(Glass, (), (isTouched, isWritten, isSwiped, Watch), (), ())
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
