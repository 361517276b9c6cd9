#include "client/ui/text/TextTypes.h"

#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "client/ui/text/LinkImageText.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/text/TextMeshHelpers.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "client/ui/text/TextStyleRule.h"
#include "client/ui/text/UILocale.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

void RegisterTextTypes() {
    Register<SpriteAnimation>("CSGUI.SpriteAnimation");
    Register<SpriteAnimationColorVarientConfig>("CSGUI.SpriteAnimationColorVarientConfig");
    Register<SpriteAnimationMaterial>("CSGUI.SpriteAnimationMaterial");
    Register<SpriteAnimationPlayerBase>("CSGUI.SpriteAnimationPlayerBase").Saved("currentFrames_");
    Register<SpriteAnimationPlayer>("CSGUI.SpriteAnimationPlayer");
    Register<SpriteMaterialAnimationPlayer>("CSGUI.SpriteMaterialAnimationPlayer");
    Register<LinkImageText>("LinkImageText").Property<&LinkImageText::rawText, &LinkImageText::SetRawText>("rawText");
    Register<LinkImageText2>("LinkImageText2");
    Register<TextMeshProOspreyChatBox>("TextMeshProOspreyChatBox");
    Register<TextMeshProOspreyChatBoxLinkExtension>("TextMeshProOspreyChatBoxLinkExtension");
    Register<AutoAlignText>("AutoAlignText");
    Register<FontLayout>("FontLayout");
    Register<OspreyStyledText>("OspreyStyledText").Saved("m_RawRichText");
    Register<PSDFontAssetSettings>("PSDProcessor.PSDFontAssetSettings");
    Register<SpriteFontComponent>("SpriteFontComponent").Ignored("name");
    Register<StyledText>("CSGUI.StyledText");
    Register<TextEx>("TextEx");
    Register<TextMeshProGradient>("TextMeshProGradient");
    Register<TextMeshProGradientAdvance>("TextMeshProGradientAdvance").Ignored("m_FontMatInstantiateAsset");
    Register<TextMeshProLinkListener>("TextMeshProLinkListener");
    Register<TextMeshProOspreySpaceWrap>("TextMeshProOspreySpaceWrap");
    Register<TMPInputFieldEventForWeChat>("TMPInputFieldEventForWeChat");
    Register<TMP_SettingsExtension>("TMP_SettingsExtension");
    Register<TextMeshSettings>("TextMeshSettings");
    Register<TextStyleRule>("TextStyleRule");
    Register<TextStyleRuleGroupGlobalSetting>("TextStyleRuleGroupGlobalSetting");
    Register<UILocale>("UILocale");
    TextReplace::Install();
    OfferToScripts<LinkImageText>();
    OfferToScripts<SpriteAnimationPlayer>();
    OfferToScripts<SpriteMaterialAnimationPlayer>();
    OfferToScripts<TextMeshProOspreyChatBox>();
    TextMeshProCustomEventHandler::RegisterTextMeshProRequest();
}

}  // namespace client
