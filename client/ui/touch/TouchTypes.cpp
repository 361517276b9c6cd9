#include "client/ui/UITypes.h"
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

void RegisterTouchTypes() {
    Register<BlockEventListener>("BlockEventListener");
    Register<CamouflageForUI>("CamouflageForUI");
    Register<ClickZoom>("ClickZoom");
    Register<NonBlockEventListener>("NonBlockEventListener");
    Register<ScratchCard>("ScratchCard");
    Register<ScratchCardOspreyCompoment>("ScratchCardOspreyCompoment");
    Register<TouchEffect>("TouchEffect");
    Register<TouchEvent>("TouchEvent");
    Register<TrriggerNoBlock>("TrriggerNoBlock");
    Register<UIEventBlocker>("UIEventBlocker");
    Register<UIEventNotifierGameObject>("UIEventNotifierGameObject");
    Register<UIEventNotifierName>("UIEventNotifierName");
    Register<UIPolygon>("UIPolygon");
    Register<UIPolygonButton>("UIPolygonButton");
    Register<UIScrollRect2>("UIScrollRect2");
    OfferToScripts<BlockEventListener>();
    OfferToScripts<NonBlockEventListener>();
    OfferToScripts<ScratchCardOspreyCompoment>();
    OfferToScripts<TouchEvent>();
}

}  // namespace client
