#include "client/gui/GUITypes.h"

#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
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
    Register<CSGUIMaskManager>("CSGUIMaskManager");
    Register<GUIMaskByCamera>("GUIMaskByCamera");
    Register<GUIMaskByCameraLayer>("GUIMaskByCameraLayer");
    Register<GUIMaskByCanvasActive>("GUIMaskByCanvasActive");
    Register<GUIMaskByLayer>("GUIMaskByLayer");
    Register<GUIMaskByScale>("GUIMaskByScale");
    Register<GUIMaskCanvas>("GUIMaskCanvas");
    Register<GUIMaskGameObject>("GUIMaskGameObject");
    OfferToScripts<TweenerProxy>();
    OfferToScripts<SequenceProxy>();
    OfferToScripts<DOTweenProxyExtensions>();
}

}  // namespace client
