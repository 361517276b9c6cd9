#include "client/ui/text/TextTypes.h"

#include "client/gui/kit/ChildOperations.h"
#include "client/ui/sprites/SpriteAnimation.h"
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
    Register<LinkImageText>("LinkImageText").Property<&LinkImageText::rawText, &LinkImageText::SetRawText>("rawText");
    Register<LinkImageText2>("LinkImageText2");
    Register<TextMeshProOspreyChatBox>("TextMeshProOspreyChatBox");
    Register<TextMeshProOspreyChatBoxLinkExtension>("TextMeshProOspreyChatBoxLinkExtension");
    Register<AutoAlignText>("AutoAlignText");
    Register<FontLayout>("FontLayout");
    Register<OspreyStyledText>("OspreyStyledText");
    Register<PSDFontAssetSettings>("PSDProcessor.PSDFontAssetSettings");
    Register<SpriteFontComponent>("SpriteFontComponent");
    Register<StyledText>("CSGUI.StyledText");
    Register<TextEx>("TextEx");
    Register<TextMeshProGradient>("TextMeshProGradient");
    Register<TextMeshProGradientAdvance>("TextMeshProGradientAdvance");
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
    OfferToScripts<TextMeshProOspreyChatBox>();
    OfferToScripts([] {
        ChildOperations widget;
        widget.Add("SetChildTextGray", &TextEx::SetGray);
        widget.Add("SetChildTMPGradient", &TextMeshProGradient::SetGradient);
        widget.AddOptional("SetChildTMPGradientAdvance", &TextMeshProGradientAdvance::ResetGradient);
    });
    TextMeshProCustomEventHandler::RegisterTextMeshProRequest();
}

}  // namespace client
