#include "sample/play/Play.h"

#include "engine/input/Input.h"
#include "engine/lua/ScriptOffers.h"
#include "sample/play/ChatKeys.h"

namespace sample {

// What the valley's scripts ask about the device.
struct Glass {
    // Somebody plays with fingers: hints speak of touches then, and buttons need no letters.
    static bool isTouched() { return Input::touchSupported(); }
    BOOST_DESCRIBE_CLASS(Glass, (), (isTouched), (), ())
};

void InstallPlay() {
    Register<ChatKeys>("sample.ChatKeys");
    Register<Glass>("sample.Glass");
    OfferToScripts<Glass>();
}

}  // namespace sample
