#include "client/gui/GUITypes.h"
#include "client/gui/screen/CSGUIDeviceAutoFit.h"
#include "client/gui/screen/GUIRoot.h"
#include "client/gui/screen/GUISettings.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/gui/screen/UIAdaption.h"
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
