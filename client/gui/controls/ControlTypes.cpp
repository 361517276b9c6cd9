#include "client/gui/controls/ControlTypes.h"

#include "client/gui/controls/AnimationBindSlot.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/gui/controls/CSGUIEllipseListExtend.h"
#include "client/gui/controls/CSGUIPointLineMap.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/controls/CircleRoulette.h"
#include "client/gui/controls/ControlOperations.h"
#include "client/gui/controls/DOTweenEnableEvent.h"
#include "client/gui/controls/OrbFill.h"
#include "client/gui/controls/Toggles.h"
#include "client/gui/controls/UIApplicationStartup.h"
#include "client/gui/controls/preview/CSGUICodeGenScene.h"
#include "client/gui/controls/preview/UIEnhanceScrollViewHorizontalCardDemo.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterControlTypes() {
    Register<AnimationBindSlot>("AnimationBindSlot");
    Register<AnimationBindSlotAuto>("AnimationBindSlotAuto");
    Register<CSGUICheckBox>("CSGUI.CSGUICheckBox");
    Register<CSGUICoolDown>("CSGUI.CSGUICoolDown");
    Register<CSGUIEllipseList>("CSGUI.CSGUIEllipseList");
    Register<CSGUIEllipseListExtend>("CSGUI.CSGUIEllipseListExtend");
    Register<CSGUIPointLineMap>("CSGUI.CSGUIPointLineMap");
    Register<CSGUIRadioGroup>("CSGUI.CSGUIRadioGroup");
    Register<CSGUIRadioGroupOverLayer>("CSGUI.CSGUIRadioGroupOverLayer");
    Register<CSGUIToggleActiveSprite>("CSGUI.CSGUIToggleActiveSprite");
    Leads<CSGUIToggleActiveSprite>("name in the scripts", {"CallFuncActive", "CallFuncNoActive"});
    Register<CSGUIToggleGroupFinder>("CSGUI.CSGUIToggleGroupFinder");
    Register<CircleRoulette>("CircleRoulette");
    Register<OrbFill>("OrbFill");
    Register<DOTweenEnableEvent>("OspreyAnimations.DOTweenEnableEvent");
    Register<UIApplicationStartup>("UIApplicationStartup");
    Register<CSGUICodeGenBriskBehaviour>("CSGUI.CSGUICodeGenBriskBehaviour");
    Register<CSGUICodeGenScene>("CSGUI.CSGUICodeGenScene");
    Register<CSGUICodeGenTab>("CSGUI.CSGUICodeGenTab");
    Register<CSGUICodeGenWindow>("CSGUI.CSGUICodeGenWindow");
    Register<CSGUICurrencyBarStyle>("CSGUI.CSGUICurrencyBarStyle");
    Register<CSGUIIconStyle>("CSGUI.CSGUIIconStyle");
    Register<CSGUIItemModule>("CSGUI.CSGUIItemModule");
    Register<CSGUITabStyle>("CSGUI.CSGUITabStyle");
    Register<UIEnhanceScrollViewHorizontalCardDemo>("CSGUI.Demo.UIEnhanceScrollViewHorizontalCardDemo");
    OfferToScripts(OfferControlOperations);
    OfferToScripts<CSGUICoolDown>();
    OfferToScripts<CSGUIEllipseList>();
    OfferToScripts<CircleRoulette>();
    OfferToScripts<CSGUIEllipseListExtend>();
}

}  // namespace client
