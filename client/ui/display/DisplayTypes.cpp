#include "client/ui/UITypes.h"
#include "client/ui/display/ComponentExtensions.h"
#include "client/ui/display/GraphicMaterials.h"
#include "client/ui/display/MirrorUVImage.h"
#include "client/ui/display/NumberScroll.h"
#include "client/ui/display/SmallDisplays.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterDisplayTypes() {
    Register<ComponentExtensions>("ComponentExtensions");
    Register<Custom_UIEffect_CommonCtrl>("Custom_UIEffect_CommonCtrl");
    Register<ImageMaterialSetter>("ImageMaterialSetter");
    Register<InputFieldEx>("InputFieldEx");
    Register<MaskableGraphicWithRayCast>("MaskableGraphicWithRayCast");
    Register<MirrorUVImage>("MirrorUVImage");
    Register<NumberScroll>("NumberScroll");
    Register<PingUI>("PingUI");
    Register<QuadUVImage>("QuadUVImage");
    Register<RawImgUVAnimated>("RawImgUVAnimated");
    Register<ReverseSlicedImage>("ReverseSlicedImage");
    Register<SetGraphicMaterialProperty>("SetGraphicMaterialProperty");
    Register<ShowGamObjectNodeActiveState>("ShowGamObjectNodeActiveState");
    Register<SliderWithText>("SliderWithText");
    Register<UIWuDouQianKunMainWin>("UIWuDouQianKunMainWin");
    Register<WndTouchMask>("WndTouchMask");
    OfferToScripts<ComponentExtensions>();
    OfferToScripts<InputFieldEx>();
    OfferToScripts<NumberScroll>();
}

}  // namespace client
