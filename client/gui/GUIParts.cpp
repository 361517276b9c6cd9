// Registers the components that windows are built from.
#include "client/gui/GUITypes.h"
#include "client/gui/blur/CSGUBlurScreenCanvas.h"
#include "client/gui/blur/CSGUIBlurScreenShotCanvas.h"
#include "client/gui/blur/CSGUIGrabPassBlur.h"
#include "client/gui/blur/CSGUIRenderTextureBurn.h"
#include "client/gui/effects/CSGUIEffect.h"
#include "client/gui/effects/CSGUIEffectController.h"
#include "client/gui/effects/TouchUIElementEffect.h"
#include "client/gui/images/CSGUIExternalImageLoader.h"
#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/images/CSGUIRawTextureSetRenderTexture.h"
#include "client/gui/layout/CSGUIAutoLayout.h"
#include "client/gui/layout/CSGUIContentSizeFitter.h"
#include "client/gui/layout/CSGUIFollowTarget.h"
#include "client/gui/layout/CSGUIGridLayoutAnimation.h"
#include "client/gui/layout/SelfAdaptionLayout.h"
#include "client/gui/lists/BaseScrollView.h"
#include "client/gui/lists/CSGUIEnhancedScroller.h"
#include "client/gui/lists/CSGUIScrollRectFakeMask.h"
#include "client/gui/lists/CSGUISimpleList.h"
#include "client/gui/lists/UIChatQuickView.h"
#include "client/gui/widgets/CSGUITimeoutController.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

static void RegisterLists() {
    Register<BaseScrollView>("BaseScrollView");
    Register<ChatTimeScript>("ChatTimeScript");
    Register<CSGUIChatBoxBaseTMP>("CSGUI.CSGUIChatBoxBaseTMP")
        .Ignored("ChatBoxHeightOffset", "SingleLineHeight")
        .Property<&CSGUIChatBoxBaseTMP::text, &CSGUIChatBoxBaseTMP::SetText>("text");
    Register<CSGUIChatBoxList>("CSGUI.CSGUIChatBoxList").Ignored("VScrollbar");
    Register<CSGUIChatDefine>("CSGUI.CSGUIChatDefine");
    Register<CSGUIETCVirtualButton>("CSGUI.CSGUIETCVirtualButton");
    Register<CSGUIEnhancedScroller>("CSGUI.CSGUIEnhancedScroller");
    Register<CSGUIListClipper>("CSGUI.CSGUIListClipper")
        .Property<&CSGUIListClipper::needUpdateClip, &CSGUIListClipper::SetNeedUpdateClip>("NeedUpdateClip");
    Register<CSGUIScrollRectFakeMask>("CSGUI.CSGUIScrollRectFakeMask");
    Register<CSGUISimpleList>("CSGUI.CSGUISimpleList");
    Register<UIChatQuickView>("UIChatQuickView");
    OfferToScripts<BaseScrollView>();
    OfferToScripts<CSGUIChatDefine>();
    OfferToScripts<CSGUISimpleList>();
}

static void RegisterPictures() {
    Register<CSGUIExternalImageLoader>("CSGUI.CSGUIExternalImageLoader");
    Register<CSGUIRawImageLoader>("CSGUI.CSGUIRawImageLoader");
    Register<CSGUIRawTextureSetRenderTexture>("CSGUI.CSGUIRawTextureSetRenderTexture");
    Register<CSGUIUISkinLoader>("CSGUI.CSGUIUISkinLoader");
    OfferToScripts<CSGUIRawImageLoader>();
    OfferToScripts<CSGUIUISkinLoader>();
}

static void RegisterEffects() {
    Register<CSGUBlurScreenCanvas>("CSGUI.CSGUBlurScreenCanvas");
    Register<CSGUIBlurScreenShotCanvas>("CSGUI.CSGUIBlurScreenShotCanvas");
    Register<CSGUIBlurScreenShotMapCameraController>("CSGUI.CSGUIBlurScreenShotMapCameraController");
    Register<CSGUIEffect>("CSGUI.CSGUIEffect");
    Leads<CSGUIEffect>("effect", {"EffectID"});
    Register<CSGUIEffectCoffeeUIExtensions>("CSGUI.CSGUIEffectCoffeeUIExtensions");
    Register<CSGUIEffectController>("CSGUI.CSGUIEffectController");
    Register<CSGUIGaussianBlurScreenShot>("CSGUI.CSGUIGaussianBlurScreenShot");
    Register<CSGUIGrabPassBlur>("CSGUI.CSGUIGrabPassBlur");
    Register<CSGUIGrabPassBlurManager>("CSGUI.CSGUIGrabPassBlurManager");
    Register<CSGUIRenderTextureBurn>("CSGUI.CSGUIRenderTextureBurn");
    Register<TouchUIElementEffect>("CSGUI.TouchUIElementEffect");
    Register<UIEffectBase>("UIEffectBase");
    OfferToScripts<CSGUIEffect>();
    OfferToScripts<CSGUIEffectController>();
}

static void RegisterTimeouts() {
    Register<CSGUIButtonTimeoutController>("CSGUI.CSGUIButtonTimeoutController");
    Register<CSGUIProgressbarController>("CSGUI.CSGUIProgressbarController");
    Register<CSGUITimeoutController>("CSGUI.CSGUITimeoutController");
}

static void RegisterLayouts() {
    Register<CSGUIAutoLayout>("CSGUI.CSGUIAutoLayout");
    Register<CSGUIContentSizeFitter>("CSGUI.CSGUIContentSizeFitter");
    Register<CSGUIFadeCanvasGroupCameraDistance>("CSGUI.CSGUIFadeCanvasGroupCameraDistance")
        .Ignored("m_SizeDeltaDuration", "m_ResizeDeltaCameraDistance");
    Register<CSGUIFollowTarget>("CSGUI.CSGUIFollowTarget");
    Register<CSGUIGridLayoutAnimation>("CSGUI.CSGUIGridLayoutAnimation");
    Register<CSGUIRectTransformWorldPosSnap>("CSGUI.CSGUIRectTransformWorldPosSnap")
        .Ignored("distanceScale", "targetRenderer", "currentModelBox");
    Register<SelfAdaptionLayoutChild>("SelfAdaptionLayoutChild");
    Register<SelfAdaptionLayoutParent>("SelfAdaptionLayoutParent");
    OfferToScripts<CSGUIFollowTarget>();
}

void RegisterGUIParts() {
    RegisterLists();
    RegisterPictures();
    RegisterEffects();
    RegisterTimeouts();
    RegisterLayouts();
}

}  // namespace client
