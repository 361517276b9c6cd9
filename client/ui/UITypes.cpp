#include "client/ui/UITypes.h"

#include "client/app/StartSteps.h"
#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/SetRectTransformDeltaSize.h"
#include "client/ui/SpriteConfig.h"
#include "client/ui/UpdateScriptUtils.h"

namespace client {

void RegisterUITypes() {
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");
    Register<UpdateScriptUtils>("UpdateScriptUtils");

    StartSteps::Provide("SpriteConfig::Read", [] { SpriteConfig::Instance().LoadAll(); });
    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
