// Texts with style tags and gradients, and fonts made of images.
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/text/TextMeshHelpers.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/text/TextStyleParser.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct StyledTextsTest : testing::Test {
    TestScreen screen;
    StyledTextsTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        auto group = std::make_shared<TextStyleRuleGroupSetting>();
        for (auto [tag, color, size, global] : {std::tuple("t1", Color::red, 24, true),
                                                {"t2", Color::green, 0, false},
                                                {"number", Color::blue, 0, false},
                                                {"bracket", Color::white, 0, false}}) {
            const Strong<TextStyleRule> rule = MakeAsset<TextStyleRule>();
            rule->tag = tag;
            rule->color = color;
            rule->size = size;
            rule->isGlobal = global;
            group->AddRule(rule);
        }
        TextStyleRuleGroupGlobalSetting::singleton = MakeAsset<TextStyleRuleGroupGlobalSetting>();
        TextStyleRuleGroupGlobalSetting::singleton->AddSetting("default_pak", group);
    }
    ~StyledTextsTest() override { TextStyleRuleGroupGlobalSetting::singleton = nullptr; }
};

TEST_F(StyledTextsTest, StyleTagsBecomeRichText) {
    TextStyleParser parser;
    parser.SetCutomTagAction("hp", [&](const std::string&, const std::string& value, std::string& out) {
        out += parser.Parse("{t2=" + value + "}", "default_pak", false);
    });
    parser.SetCutomTagAction("bad", [](auto&, auto&, auto&) { throw BadArgument("no"); });
    const std::string red = "<color=#ff0000ff><size=24>", green = "<color=#00ff00ff>", blue = "<color=#0000ffff>",
                      white = "<color=#ffffffff>", end = "</color>";
    struct Case {
        std::string written, shown;
    };
    for (const Case& each : {Case{"plain", "plain"},
                             {"{t2=fast}!", green + "fast" + end + "!"},
                             {"{t1}a{t1}b", red + "a</size>" + end + red + "b</size>" + end},
                             {"{nobody=1} {x}", "{nobody=1} {x}"},
                             {"hit 100% now", "hit " + blue + "100%" + end + " now"},
                             {"a(+5)", "a" + white + "(+5)" + end},
                             {"((1))", white + "((1)" + end + ")"},
                             {"}", "{}"},
                             {"{hp=7}", green + "7" + end},
                             {"{open", "{open"}})
        EXPECT_EQ(parser.Parse(each.written, "default_pak", true), each.shown) << each.written;
    EXPECT_EQ(parser.Parse("100%", "default_pak", false), "100%");
    EXPECT_EQ(parser.Parse("{t2=x}", "no such group", true), "{t2=x}");
    EXPECT_THROW(parser.Parse("{bad}", "default_pak", false), BadArgument);
    EXPECT_EQ(parser.Parse("5", "default_pak", true), blue + "5" + end) << "an error leaves the style rules unchanged";
}

TEST_F(StyledTextsTest, TextsApplyStylesAndAlignment) {
    OspreyStyledText& text = screen.Add<OspreyStyledText>("text", {0, 0, 200, 50});
    text.SetText("{t2=x}");
    EXPECT_EQ(text.text(), "{t2=x}");
    text.supportTextStyleRichText = true;
    text.SetText("{t2=x}");
    EXPECT_EQ(text.text(), "<color=#00ff00ff>x</color>");
    EXPECT_EQ(text.rawRichText(), "{t2=x}");
    text.ApplyDefaultStyle();
    EXPECT_EQ(text.fontSize(), 24);
    EXPECT_EQ(text.color(), Color::red);

    AutoAlignText& aligned = screen.Add<AutoAlignText>("aligned", {0, 0, 100, 50});
    aligned.m_ConditionTrueTextAnchor = TextAnchor::MiddleLeft;
    aligned.m_CondtionFalseTextAnchor = TextAnchor::MiddleCenter;
    auto isLeft = [&](AutoAlignCondition condition, const std::string& written) {
        aligned.m_AutoAlignCondition = condition;
        aligned.SetText(written);
        return aligned.alignment() == TextAnchor::MiddleLeft;
    };
    aligned.m_AutoAlignWordCount = 10;
    EXPECT_FALSE(isLeft(AutoAlignCondition::WordCount, "123456789"));
    EXPECT_TRUE(isLeft(AutoAlignCondition::WordCount, "1234567890"));
    EXPECT_TRUE(isLeft(AutoAlignCondition::NewLine, "a\nb"));
    EXPECT_FALSE(isLeft(AutoAlignCondition::SizeAutoLine, "short"));
    EXPECT_TRUE(isLeft(AutoAlignCondition::SizeAutoLine, "much too long for a single line"));
}

TEST_F(StyledTextsTest, GradientsColourLettersOrTheWholeText) {
    TextMeshGraphic& text = screen.Add<TextMeshGraphic>("text", {100, 100, 400, 100});
    text.SetText("MWM");
    SceneObject& object = text.sceneObject();
    auto& colours = object.AddComponent<TextMeshProGradient>();
    colours.horizontalGradient.colorKeys = {{Color::red, 0}, {Color::blue, 1}};
    auto corner = [&](int character, int which) {
        text.ForceMeshUpdate();
        return text.textInfo().meshInfo[0].colors32[size_t(character * 4 + which)];
    };
    EXPECT_EQ(corner(1, 0), Color::red.bytes()) << "each letter has the whole gradient";
    EXPECT_EQ(corner(1, 3), Color::blue.bytes());
    colours.perQuad = false;
    EXPECT_EQ(corner(0, 0), Color::red.bytes());
    EXPECT_NE(corner(1, 0), Color::red.bytes());
    EXPECT_EQ(corner(2, 3), Color::blue.bytes());

    const Strong<GameConfigAsset> config = MakeAsset<GameConfigAsset>();
    config->mTmpGradientDictionary["dawn"] = "0.25,1";
    config->GlobalGradient["red"].colorKeys = {{Color::red, 0}};
    config->GlobalGradient["blue"].colorKeys = {{Color::blue, 0}};
    GameConfigAsset::SetGlobalConfig(config);
    colours.SetGradient(1, "red");
    colours.SetGradient(2, "blue");
    EXPECT_EQ(corner(2, 3), Color::black.bytes()) << "a text can have a gradient in each direction";
    colours.SetGradient(0, "");
    colours.SetGradient(2, "blue");
    EXPECT_EQ(corner(2, 3), Color::blue.bytes()) << "the template's own gradient must be back";

    auto& places = object.AddComponent<TextMeshProGradientAdvance>();
    places.ResetGradient(1, "dawn");
    text.ForceMeshUpdate();
    EXPECT_EQ(text.textInfo().meshInfo[0].normals[11], Vec3(1, 0.25f, 1));
    EXPECT_FALSE(colours.isRegistered()) << "the gradient that was added last controls the text";
    DestroyImmediate(colours);
    EXPECT_TRUE(places.isRegistered());
    places.ResetGradient(0, "");
    EXPECT_EQ(corner(1, 0), Color::white.bytes());
    GameConfigAsset::SetGlobalConfig(nullptr);
}

TEST_F(StyledTextsTest, ImageFontsMapTheirCharacters) {
    const Strong<PSDFontAssetSettings> font = MakeAsset<PSDFontAssetSettings>();
    font->Write("12", {{'0', 'a'}, {'1', 'b'}});
    font->Write("a1", {{'0', 'x'}});
    EXPECT_EQ(font->GetCharRemapping(12).GetChar('1'), uint32_t('b'));
    EXPECT_EQ(font->GetCharRemapping("a1").GetChar('0'), uint32_t('x'));
    EXPECT_EQ(font->GetCharRemapping("none").GetChar('0'), uint32_t('0'));
    EXPECT_EQ(font->GetCharRemapping("12").valueString(), "ab");
}

}  // namespace
}  // namespace client
