#include "client/ui/text/TextTypes.h"

#include "client/ui/sprites/SpriteAnimation.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterTextTypes() {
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
}

}  // namespace client
