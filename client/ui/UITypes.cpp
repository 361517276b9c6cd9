#include "client/ui/UITypes.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/FollowCamera.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/controls/SmallControls.h"
#include "client/ui/sprites/SortOrderedRenderAgent.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/text/TextTypes.h"
#include "client/ui/transitions/TransitionTypes.h"

namespace client {

void RegisterUITypes() {
    Register<CSGUI3DDisplayStandFollowCamera>("CSGUI3DDisplayStandFollowCamera");
    Register<FollowCamera>("FollowCamera");
    Register<SortOrderedRenderAgent>("SortOrderedRenderAgent");
    RegisterTransitionTypes();
    RegisterSmallControls();
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    RegisterTextTypes();

    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
