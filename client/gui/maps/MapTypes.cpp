#include "client/gui/GUITypes.h"
#include "client/gui/maps/UIAreaMapContainer.h"
#include "client/gui/maps/UIMiniMapContainer.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterMapTypes() {
    Register<SingleItem>("CSGUI.UIMapSystem.SingleItem").Ignored("isRegiste", "setIconCallBackId");
    Register<UIAreaMapContainer>("CSGUI.UIMapSystem.UIAreaMapContainer").Ignored("UICamera", "mapIconCallBackId");
    Register<UIAreaMapItem>("CSGUI.UIMapSystem.UIAreaMapItem").Property<&UIAreaMapItem::MapPos>("MapPos");
    Register<UIMapContainer>("CSGUI.UIMapSystem.UIMapContainer");
    Register<UIMiniMapContainer>("CSGUI.UIMapSystem.UIMiniMapContainer").Ignored("mapIconCallBackId");
    Register<UIWorldMapItem>("CSGUI.UIMapSystem.UIWorldMapItem");
    OfferToScripts<UIAreaMapContainer>();
    OfferToScripts<UIAreaMapItem>();
    OfferToScripts<UIMiniMapContainer>();
    OfferToScripts<UIWorldMapItem>();
}

}  // namespace client
