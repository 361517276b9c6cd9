#include "client/ui/UITypes.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/FollowCamera.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/touch/TouchEvent.h"
#include "client/ui/transitions/TransitionTypes.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterUITypes() {
    Register<CSGUI3DDisplayStandFollowCamera>("CSGUI3DDisplayStandFollowCamera");
    Register<FollowCamera>("FollowCamera");
    Register<ImageEx>("ImageEx");
    Register<TouchEffect>("TouchEffect");
    Register<TouchEvent>("TouchEvent");
    OfferToScripts<ImageEx>();
    OfferToScripts<TouchEvent>();
    RegisterTransitionTypes();
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
