#include "client/ui/UITypes.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/controls/UITransition.h"
#include "client/ui/sprites/SpriteConfig.h"

namespace client {

void RegisterUITypes() {
    RegisterModelTypes();
    RegisterScreenTypes();
    RegisterTouchTypes();
    Register<AnimatorUITransition>("AnimatorUITransition");
    Register<UITransition>("UITransition");
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
