#include "client/ui/UITypes.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/controls/UITransition.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/touch/TouchEvent.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterUITypes() {
    RegisterMapTypes();
    RegisterModelTypes();
    RegisterScreenTypes();
    RegisterTouchTypes();
    Register<ImageEx>("ImageEx");
    Register<TouchEffect>("TouchEffect");
    Register<TouchEvent>("TouchEvent");
    OfferToScripts<ImageEx>();
    OfferToScripts<TouchEvent>();
    Register<AnimatorUITransition>("AnimatorUITransition");
    Register<UITransition>("UITransition");
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
