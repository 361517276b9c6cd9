#include "client/ui/UITypes.h"

#include "client/assets/loaders/AssetLoader.h"
#include "client/ui/controls/FollowCamera.h"
#include "client/ui/controls/SetRectTransformDeltaSize.h"
#include "client/ui/controls/UITransition.h"
#include "client/ui/sprites/SpriteAnimation.h"
#include "client/ui/sprites/SpriteConfig.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterUITypes() {
    Register<CSGUI3DDisplayStandFollowCamera>("CSGUI3DDisplayStandFollowCamera");
    Register<FollowCamera>("FollowCamera");
    Register<AnimatorUITransition>("AnimatorUITransition");
    Register<UITransition>("UITransition");
    Register<SetRectTransformDeltaSize>("CSGUI.SetRectTransformDeltaSize");

    Register<SpriteAnimation>("CSGUI.SpriteAnimation");
    Register<SpriteAnimationColorVarientConfig>("CSGUI.SpriteAnimationColorVarientConfig");
    Register<SpriteAnimationMaterial>("CSGUI.SpriteAnimationMaterial");
    Register<LinkImageText>("LinkImageText");
    Register<LinkImageText2>("LinkImageText2");
    Register<TextMeshProOspreyChatBox>("TextMeshProOspreyChatBox");
    Register<TextMeshProOspreyChatBoxLinkExtension>("TextMeshProOspreyChatBoxLinkExtension");
    OfferToScripts<LinkImageText>();
    OfferToScripts<TextMeshProOspreyChatBox>();
    TextMeshProCustomEventHandler::RegisterTextMeshProRequest();

    AssetLoader::lookupSprite = [](const std::string& sprite) { return SpriteConfig::Instance().LookupSprite(sprite); };
}

}  // namespace client
