#include "client/ui/UITypes.h"
#include "client/ui/touch/CSGUIButtonPressEventHandler.h"
#include "client/ui/touch/CSGUIClicker.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "client/ui/touch/CSGUIInputRecorder.h"
#include "client/ui/touch/CamouflageForUI.h"
#include "client/ui/touch/ClickZoom.h"
#include "client/ui/touch/EventPassing.h"
#include "client/ui/touch/PointerListeners.h"
#include "client/ui/touch/ScratchCard.h"
#include "client/ui/touch/TouchEvent.h"
#include "client/ui/touch/UIEventNotifier.h"
#include "client/ui/touch/UIPolygon.h"
#include "client/ui/touch/UIScrollRect2.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

// Lets scripts call an event handler of TouchEffect. They can pass on the event that their own handler got, or omit it.
template <void (TouchEffect::*handler)(PointerEventData&)>
static void AddHandler(script::ClassBinding& touch, const char* name) {
    script::AddMember<TouchEffect>(
        touch, name, +[](TouchEffect& effect, const std::optional<PointerEventData>& event) {
            PointerEventData given = event.value_or(PointerEventData());
            (effect.*handler)(given);
        });
    touch.operations.back().defaults = {Variant()};
}
static void BindTouchEffect() {
    BindClass<TouchEffect>({}, [](script::ClassBinding& touch) {
        AddHandler<&TouchEffect::OnPointerDown>(touch, "OnPointerDown");
        AddHandler<&TouchEffect::OnPointerUp>(touch, "OnPointerUp");
        AddHandler<&TouchEffect::OnPointerExit>(touch, "OnPointerExit");
    });
}

void RegisterTouchTypes() {
    Register<BlockEventListener>("BlockEventListener");
    Register<CSGUIButtonPressEventHandler>("CSGUI.CSGUIButtonPressEventHandler");
    Register<CSGUIClickHandler>("CSGUI.CSGUIClickHandler");
    Register<CSGUIClicker>("CSGUI.CSGUIClicker");
    Register<CSGUIDragListeners>("CSGUI.CSGUIDragListeners");
    // Some templates contain camera fields. They are ignored, because the components use the camera of their canvas.
    Register<CSGUIDragMoveItem>("CSGUI.CSGUIDragMoveItem").Ignored("m_CameraIdx");
    Register<CSGUIInputRecorder>("CSGUI.CSGUIInputRecorder");
    Register<CSGUIRect>("CSGUI.CSGUIRect");
    Register<CamouflageForUI>("CamouflageForUI");
    Register<ClickZoom>("ClickZoom").Ignored("uiCamera");
    Register<ImageEmpty>("ImageEmpty");
    Register<NonBlockEventListener>("NonBlockEventListener");
    Register<ScratchCard>("ScratchCard");
    Register<ScratchCardOspreyCompoment>("ScratchCardOspreyCompoment");
    Register<TouchEffect>("TouchEffect");
    Register<TouchEvent>("TouchEvent");
    Register<TrriggerNoBlock>("TrriggerNoBlock");
    Register<UIEventBlocker>("UIEventBlocker");
    Register<UIEventNotifierGameObject>("UIEventNotifierGameObject");
    Register<UIEventNotifierName>("UIEventNotifierName");
    Register<UIPolygon>("UIPolygon").Ignored("uiCameraIndex");
    Register<UIPolygonButton>("UIPolygonButton");
    Register<UIScrollRect2>("UIScrollRect2");
    OfferToScripts(BindTouchEffect);
    OfferToScripts<BlockEventListener>();
    OfferToScripts<CSGUIDragMoveItem>();
    OfferToScripts<NonBlockEventListener>();
    OfferToScripts<ScratchCardOspreyCompoment>();
    OfferToScripts<TouchEvent>();
}

}  // namespace client
