#include "client/gui/GUITypes.h"

#include "client/gui/controls/ControlTypes.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/display/DOTweenOneByOne.h"
#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/display/EXPGetEffect.h"
#include "client/gui/guide/CSGUIGuideTag.h"
#include "client/gui/guide/GuideItem.h"
#include "client/gui/guide/NewBieGuideMask.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/kit/CSGUIWidgetResourceChecker.h"
#include "client/gui/kit/GUIConfig.h"
#include "client/gui/kit/WidgetOperations.h"
#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/lists/EnhancedScrollerGridLua.h"
#include "client/gui/lists/EnhancedScrollerModifier.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/overlays/BossBornUIController.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/widgets/CSGUIMultiProgressbar.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/gui/widgets/CSGUITextOrTMP.h"
#include "client/gui/widgets/CSGUIToast.h"
#include "client/gui/widgets/RollNumText.h"
#include "client/gui/windows/CSGUIItemIcon.h"
#include "client/gui/windows/CSGUILuaEvent.h"
#include "client/gui/windows/LuaKeyboard.h"
#include "client/gui/windows/UIManager.h"
#include "engine/core/Errors.h"
#include "engine/core/Leads.h"
#include "engine/lua/ScriptProperties.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/controls/Slider.h"

namespace client {

// Called when scripts set CSGUIManager.Instance. Runs the manager's Awake, which makes it the current one.
static void TakeOverInterface(CSGUIManager* manager) {
    if (!manager) throw BadArgument("CSGUIManager.Instance can't be set to nil");
    manager->Awake();
}

void RegisterGUITypes() {
    RegisterControlTypes();
    RegisterMapTypes();
    RegisterScreenTypes();
    Register<TweenProxy>("TweenProxy").Defaults("Complete", false);
    Register<TweenerProxy>("TweenerProxy");
    Register<SequenceProxy>("SequenceProxy");
    Register<DOTweenOneByOne>("DOTweenOneByOne");
    Register<RollNumText>("RollNumText");
    Register<LuaKeyboard>("Lua.LuaKeyboard");
    Leads<KeywordMap>("name in the scripts", {"function"});
    Register<LuaKeyboardUpdate>("Lua.LuaKeyboardUpdate");
    Register<CSGUIGuideTag>("CSGUI.CSGUIGuideTag");
    Register<CSGUIJumpPoint>("CSGUI.CSGUIJumpPoint");
    Register<GuideItem>("GuideItem");
    Register<NewBieGuideMask>("NewBieGuideMask").Ignored("m_MaskMaterialForEditor");
    Register<UIGraphicStyleState>("UIGraphicStyleState");
    Register<UIGraphicStyleStateGroup>("UIGraphicStyleStateGroup");
    Register<UIGraphicStyleStateBriskBehaviour>("UIGraphicStyleStateBriskBehaviour");
    Register<DOTweenProxyExtensions>("DOTweenProxyExtensions").Defaults("DOLookAt", nullptr);
    Register<CSGUIMaskManager>("CSGUIMaskManager");
    Register<CSGUIGraphicMaterial>("CSGUI.CSGUIGraphicMaterial").Ignored("m_MaterialNames");
    Register<CSGUIIconMaterialConfig>("CSGUI.CSGUIIconMaterialConfig");
    Register<CSGUIImage>("CSGUI.CSGUIImage")
        .Property<&CSGUIImage::disableImageOnAwake, &CSGUIImage::SetDisableImageOnAwake>("disableImageOnAwake");
    Register<CSGUIImageLoader>("CSGUI.CSGUIImageLoader");
    Register<CSGUILogView>("CSGUI.CSGUILogView");
    Register<CSGUIManager>("CSGUI.CSGUIManager").Ignored("toastCanvasIndex");
    Register<CSGUIMultiProgressbar>("CSGUIMultiProgressbar");
    Register<CSGUIProgressbar>("CSGUI.CSGUIProgressbar")
        .Property<&CSGUIProgressbar::Value, &CSGUIProgressbar::SetValue>("Value")
        .Ignored("progressRectTransform", "MinValueOfChangeSize");
    Register<CSGUIProgressbarMultiLayer>("CSGUI.CSGUIProgressbarMultiLayer")
        .Ignored("progressRectTransform", "MinValueOfChangeSize");
    Register<CSGUIRedDot>("CSGUI.CSGUIRedDot");
    Register<CSGUISpriteMaterial>("CSGUI.CSGUISpriteMaterial");
    Register<CSGUISpriteMaterialGroup>("CSGUI.CSGUISpriteMaterialGroup");
    Register<CSGUITextArea>("CSGUI.CSGUITextArea");
    Register<CSGUITextAreaContainer>("CSGUI.CSGUITextAreaContainer");
    Register<CSGUIToast>("CSGUI.CSGUIToast");
    using AnyText = CSGUITextOrTMP;
    Register<AnyText>("CSGUI.CSGUITextOrTMP")
        .Property<&AnyText::text, &AnyText::WriteText>("text")
        .Property<&AnyText::fontSize, &AnyText::SetFontSize>("fontSize")
        .Property<&AnyText::lineSpacing, &AnyText::SetLineSpacing>("lineSpacing")
        .Property<&AnyText::preferredWidth>("preferredWidth")
        .Property<&AnyText::preferredHeight>("preferredHeight")
        .Property<&AnyText::color, &AnyText::SetColor>("color")
        .Property<&AnyText::isDestroy>("isDestroy")
        .Property<&AnyText::gameObject>("gameObject")
        .Property<&AnyText::transform>("transform");
    Register<CSGUIResourceLoader>("CSGUI.CSGUIResourceLoader");
    Register<CSGUIWidgetBase>("CSGUI.CSGUIWidgetBase").Ignored("CheckChildReTramsform", "CheckChildReIndex");
    Register<CSGUIWidgetResourceChecker>("CSGUI.CSGUIWidgetResourceChecker")
        .Ignored("invalidSpriteImages", "errorText");
    Register<CSGUIWidgetResourceCheckerConfig>("CSGUI.CSGUIWidgetResourceCheckerConfig")
        .Ignored("enableChecker", "invalidSpritePaths", "prefab");
    Register<CSGUIWindowBase>("CSGUI.CSGUIWindowBase");
    Register<CSGUIItemIcon>("Lua.CSGUIItemIcon");
    Register<CSGUILuaEvent>("Lua.CSGUILuaEvent");
    Register<CSGUILuaEventGeneric>("Lua.CSGUILuaEventGeneric");
    Register<CSGUIWindowLua>("Lua.CSGUIWindowLua");
    Register<EnhancedScrollerCellViewLua>("Lua.EnhancedScrollerCellViewLua");
    Leads<EnhancedScrollerCellViewLua>("name in the scripts", {"touchEventMethodName"});
    Register<EnhancedScrollerClickCellViewLua>("Lua.EnhancedScrollerClickCellViewLua");
    Register<EnhancedScrollerGridColumn>("Lua.EnhancedScrollerGridColumn");
    Register<EnhancedScrollerGridLua>("Lua.EnhancedScrollerGridLua");
    Register<EnhancedScrollerLua>("Lua.EnhancedScrollerLua");
    Register<EnhancedScrollerModifier>("Lua.EnhancedScrollerModifier");
    Register<EnhancedScrollerRowViewLua>("Lua.EnhancedScrollerRowViewLua");
    Register<CSGUIWindowLua3DView>("Lua.CSGUIWindowLua3DView").Ignored("m_Layers");
    Register<EXPGetEffect>("EXPGetEffect");
    Leads<EXPGetEffect>("scene", {"validScenes"});
    Register<GUIConfig>("CSGUI.GUIConfig");
    Register<BossBornUIController>("BossBornUIController");
    OfferToScripts([] {
        BindClass<BossBornUIController>({}, [](script::ClassBinding& bosses) {
            script::AddProperty<+[] { return std::shared_ptr(BossBornUIController::Instance()); }>(bosses, "Instance");
        });
    });
    Register<UIManager>("Lua.UIManager");
    Register<GUIMaskByCamera>("GUIMaskByCamera");
    Register<GUIMaskByCameraLayer>("GUIMaskByCameraLayer");
    Register<GUIMaskByCanvasActive>("GUIMaskByCanvasActive");
    Register<GUIMaskByLayer>("GUIMaskByLayer");
    Register<GUIMaskByScale>("GUIMaskByScale");
    Register<GUIMaskCanvas>("GUIMaskCanvas");
    Register<GUIMaskGameObject>("GUIMaskGameObject");
    OfferToScripts(OfferWidgetOperations);
    OfferToScripts(OfferWidgetTweens);
    OfferToScripts(OfferWidgetParts);
    OfferToScripts<DOTweenOneByOne>();
    OfferToScripts<RollNumText>();
    OfferToScripts<CSGUIGuideTag>();
    OfferToScripts<NewBieGuideMask>();
    OfferToScripts<CSGUIImage>();
    OfferToScripts<CSGUIWindowLua>();
    OfferToScripts(OfferWindowOperations);
    OfferToScripts<CSGUIWindowLua3DView>();
    OfferToScripts<CSGUIItemIcon>();
    OfferToScripts<EnhancedScrollerClickCellViewLua>();
    OfferToScripts<EnhancedScrollerGridColumn>();
    OfferToScripts<EnhancedScrollerGridLua>();
    OfferToScripts<EnhancedScrollerRowViewLua>();
    OfferToScripts<UIManager>();
    OfferToScripts([] {
        BindClass<CSGUIManager>({}, [](script::ClassBinding& manager) {
            script::AddProperty<&CSGUIManager::Instance, &TakeOverInterface>(manager, "Instance");
            script::AddProperty<&CSGUIManager::CanvasScaleValue>(manager, "CanvasScaleValue");
        });
    });
    OfferToScripts<CSGUIMultiProgressbar>();
    OfferToScripts<CSGUIProgressbar>();
    OfferToScripts<CSGUITextArea>();
    OfferToScripts<CSGUITextOrTMP>();
    OfferToScripts([] {
        // Scripts know a tween only by its proxy, so New just returns the proxy that it is given.
        BindClass<TweenerProxy>({}, [](script::ClassBinding& tweener) {
            script::AddMember<TweenerProxy>(
                tweener, "New", +[](const std::shared_ptr<TweenerProxy>& started) { return started; });
        });
        BindClass<SequenceProxy>({}, [](script::ClassBinding& sequence) {
            script::AddMember<SequenceProxy>(
                sequence, "New", +[](const std::shared_ptr<SequenceProxy>& started) { return started; });
        });
    });
    OfferToScripts<DOTweenProxyExtensions>();
    RegisterGUIParts();
    UIManager::Provide();
}

}  // namespace client
