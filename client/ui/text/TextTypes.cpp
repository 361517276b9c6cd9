#include "client/ui/text/TextTypes.h"

#include "client/gui/kit/ChildOperations.h"
#include "client/render/quality/GameConfigAsset.h"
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

// Type 0 gives the text back to itself, 1 colours it from left to right, 2 from below.
static void SetGradient(TextMeshProGradient& text, int colorType, const std::string& colorKey) {
    if (colorType == 0) return text.UnRegisterVertexBuffersAction();
    text.RegisterVertexBuffersAction();
    const auto& gradients = GameConfigAsset::globalConfig().GlobalGradient;
    const auto found = gradients.find(colorKey);
    if (found == gradients.end()) return;
    if (colorType == 1) text.horizontalGradient = found->second;
    if (colorType == 2) text.verticalGradient = found->second;
}

void RegisterTextTypes() {
    Register<SpriteAnimation>("CSGUI.SpriteAnimation");
    Register<SpriteAnimationColorVarientConfig>("CSGUI.SpriteAnimationColorVarientConfig");
    Register<SpriteAnimationMaterial>("CSGUI.SpriteAnimationMaterial");
    Register<LinkImageText>("LinkImageText");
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
        widget.Add("SetChildTMPGradient", &SetGradient);
        widget.AddOptional("SetChildTMPGradientAdvance", &TextMeshProGradientAdvance::ResetGradient);
    });
    TextMeshProCustomEventHandler::RegisterTextMeshProRequest();
}

}  // namespace client
