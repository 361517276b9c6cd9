#include "client/ui/UITypes.h"
#include "client/ui/screen/CSGUIDeviceAutoFit.h"
#include "client/ui/screen/GUIRoot.h"
#include "client/ui/screen/GUISettings.h"
#include "client/ui/screen/SafeAreaAdapter.h"
#include "client/ui/screen/UIAdaption.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterScreenTypes() {
    Register<CSGUIDeviceAutoFit>("CSGUI.CSGUIDeviceAutoFit");
    Register<GUIRoot>("GUIRoot");
    Register<GUISettings>("CSGUI.GUISettings");
    Register<HideSplash>("HideSplash");
    Register<IgnoreRaycastTargetCheck>("IgnoreRaycastTargetCheck");
    Register<InitCanvasScalerScript>("CSGUI.InitCanvasScalerScript");
    Register<LoginBGImage>("LoginBGImage");
    Register<SafeAreaAdapter>("SafeAreaAdapter");
    Register<SafeAreaAdapterInitTrigger>("SafeAreaAdapterInitTrigger");
    Register<UIAdaption>("UIAdaption");
    Register<UILocation>("UILocation");
    OfferToScripts<CSGUIDeviceAutoFit>();
    OfferToScripts<SafeAreaAdapter>();
}

}  // namespace client
