#include "client/gui/GUITypes.h"

#include "client/gui/display/DOTweenProxyExtensions.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Slider.h"

namespace client {

void RegisterGUITypes() {
    Register<TweenProxy>("TweenProxy").Defaults("Complete", false);
    Register<TweenerProxy>("TweenerProxy");
    Register<SequenceProxy>("SequenceProxy");
    Register<DOTweenProxyExtensions>("DOTweenProxyExtensions").Defaults("DOLookAt", nullptr);
    OfferToScripts<TweenerProxy>();
    OfferToScripts<SequenceProxy>();
    OfferToScripts<DOTweenProxyExtensions>();
}

}  // namespace client
