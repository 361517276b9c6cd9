#include "client/ui/UITypes.h"

#include "client/app/StartSteps.h"
#include "client/app/UpdateScriptUtils.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/FollowCamera.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/sprites/SpriteConfig.h"

namespace client {

void RegisterUITypes() {
    Register<CSGUI3DDisplayStandFollowCamera>("CSGUI3DDisplayStandFollowCamera");
    Register<FollowCamera>("FollowCamera");
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");
    Register<UpdateScriptUtils>("UpdateScriptUtils");

    StartSteps::Provide("SpriteConfig::Read", [] { SpriteConfig::Instance().LoadAll(); });
    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
