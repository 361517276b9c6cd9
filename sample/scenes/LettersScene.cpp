// Extensions of text: styles by tag, colours from a texture, backgrounds behind links, alignment by length, and numbers
// that count up.
#include "client/gui/GUITypes.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/StyledTexts.h"
#include "client/ui/text/TextMeshHelpers.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "client/ui/text/TextStyleParser.h"
#include "client/ui/transitions/tweens/TweenValue.h"
#include "engine/tween/Tween.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

template <class T>
T& Add(Transform& parent, const Rect& place, int size) {
    T& text = SceneObject::Create("Text", &parent).AddComponent<T>();
    Lay(text, place);
    text.SetFontSize(size);
    text.SetColor(Skin::paper);
    return text;
}

// Removes the global text styles when the scene ends.
class LetterStyles : public Component {
public:
    void OnDestroy() override { TextStyleRuleGroupGlobalSetting::singleton = nullptr; }
    BOOST_DESCRIBE_CLASS(LetterStyles, (Component), (), (), ())
};

// Has to run before the panels are built, since the styles are looked up through a global
// singleton. The object "Styles" belongs to the scene, and its component clears that singleton
// when it is destroyed.
void InstallStyles() {
    auto rules = std::make_shared<TextStyleRuleGroupSetting>();
    // Only the first entry names std::tuple; its type fixes the type of the whole list, and the
    // other entries are converted to it.
    for (auto [tag, color, size] : {std::tuple("t1", Skin::gold, 22),
                                    {"number", Skin::jade, 0},
                                    {"bracket", Skin::mist, 0},
                                    {"hot", Skin::rose, 0}}) {
        const Strong<TextStyleRule> rule = MakeAsset<TextStyleRule>();
        rule->tag = tag;
        rule->color = color;
        rule->size = size;
        rules->AddRule(rule);
    }
    TextStyleRuleGroupGlobalSetting::singleton = MakeAsset<TextStyleRuleGroupGlobalSetting>();
    TextStyleRuleGroupGlobalSetting::singleton->AddSetting("default_pak", rules);
    SceneObject::Create("Styles").AddComponent<LetterStyles>();
}

void AddStyles(Transform& panel) {
    auto& title = Add<OspreyStyledText>(panel, {20, 54, 390, 34}, 16);
    title.ApplyDefaultStyle();
    title.SetText("Whirling Strike  回旋斩");
    auto& text = Add<OspreyStyledText>(panel, {20, 92, 390, 90}, 17);
    // Both switches are set before SetText, so that the tag in braces and the number in brackets
    // are already parsed on the first pass.
    text.supportTextStyleRichText = text.enableNumberBracketParsing = true;
    text.SetText("Hits all around you for 140% (每级 +12) and leaves them {hot=burning} for 6 seconds.");
}

void AddTexture(Transform& panel) {
    Image colors(64, 8);  // four rows of pixels for each metal
    for (int x = 0; x < 64; ++x)
        for (int y = 0; y < 8; ++y) {
            // Dividing by 63 lets t reach exactly 1 in the last column. The cosine passes through
            // 12 radians, nearly two waves, and moves the brightness between 0.76 and 1, which
            // gives the metal its bands.
            const float t = float(x) / 63, shine = 0.88f + 0.12f * std::cos(t * 12);
            colors.Set(x, y,
                       y < 4 ? Color{1, 0.6f + 0.35f * t, 0.2f + 0.4f * t, 1} * shine
                             : Color{0.45f + 0.5f * t, 0.85f, 1 - 0.3f * t, 1} * shine);
        }
    const Strong<Texture> texture = Texture::From(colors, false);
    // Without clamping, filtering at the right end would mix in the colour of the left end.
    texture->SetWrap(TextureWrap::Clamp);
    for (int i = 0; i < 2; ++i) {
        TextMeshGraphic& text =
            RichWords(panel, {20, 54 + float(i) * 64, 400, 60}, i ? "Silver Moon 银月" : "Golden Dragon 金龙", 34);
        text.fontMaterial();
        text.sceneObject().AddComponent<TextMeshProGradientAdvance>([&](TextMeshProGradientAdvance& made) {
            made.gradientTexture = texture;
            // Picks the middle of one half of the picture: 0.25 * 8 = 2 lies between rows 1 and 2,
            // both of the first metal, and 0.75 * 8 = 6 between rows 5 and 6 of the second.
            // Filtering therefore doesn't mix the two metals.
            made.simplePixelY = i ? 0.75f : 0.25f;
            made.gradientStyle = i ? RichTextGradientMode::HorizontalCharacter : RichTextGradientMode::HorizontalWord;
        });
    }
}

void AddLinks(Transform& panel) {
    // This box is only a template for the backgrounds, so it is inactive and takes no pointer
    // input.
    UIImage& cloth = Box(panel, {}, Skin::slate);
    cloth.raycastTarget = false;
    cloth.sceneObject().SetActive(false);
    // Created before the line of text, so that as the earlier sibling it is drawn below it.
    SceneObject& behind = SceneObject::Create("Behind", &panel);
    auto& line = SceneObject::Create("Line", &panel).AddComponent<TextMeshProOspreyChatBox>();
    Lay(line, {20, 54, 390, 40});
    line.SetFontSize(18);
    line.SetColor(Skin::paper);
    Lay(Box(behind.transform(), {}, Color::clear, nullptr), {});
    // Ties the top left corner of this object to that of the panel, so that positions below it
    // count from there.
    RectTransform::Of(behind).SetAnchors({0, 1}, {0, 1});
    RectTransform::Of(behind).SetPivot({0, 1});
    behind.AddComponent<TextMeshProOspreyChatBoxLinkExtension>([&](TextMeshProOspreyChatBoxLinkExtension& made) {
        made.m_Target = &line;
        made.m_LinkBackgroundPrefab = {&cloth.sceneObject()};
    });
    // The text comes last, when the extension that puts cloth behind its link is already attached.
    line.SetText("Who joins <a;The Golem's Rest;#f2c46d;b#0;/> 今晚?");

    TextMeshGraphic& help = RichWords(panel, {20, 100, 390, 30},
                                      "Ask <link=smith><color=#f2c46d>the smith</color></link>, or "
                                      "<link=well><color=#8fd3ff>look into the well</color></link>.",
                                      17);
    Text& told = Words(panel, {20, 140, 390, 30}, "touch a link", 15, Skin::mist);
    told.SetName("Told");
    // The listener depends on pointer hits, which the text receives only as a raycast target.
    help.raycastTarget = true;
    help.sceneObject().AddComponent<TextMeshProLinkListener>().onClick.Add(
        [&told](const std::string&, const std::string& link) { told.SetText("you chose: " + link); });
}

void AddSides(Transform& panel) {
    for (int i = 0; i < 2; ++i) {
        // The first bubble spans x from 20 to 150 and the second from 170 to 410. The text inside
        // is 20 narrower than its bubble, which leaves 10 on both sides.
        UIImage& bubble = Box(panel, {20 + float(i) * 150, 56, i ? 240.0f : 130.0f, 70}, Skin::slate);
        auto& text = Add<AutoAlignText>(bubble.transform(), {10, 6, i ? 220.0f : 110.0f, 58}, 15);
        // Both bubbles get the same rule, and only their texts differ. The component itself
        // chooses the alignment: centred while the condition is false, left once it is true.
        text.m_AutoAlignCondition = AutoAlignCondition::WordCount;
        text.m_AutoAlignWordCount = 12;
        text.m_CondtionFalseTextAnchor = TextAnchor::MiddleCenter;
        text.m_ConditionTrueTextAnchor = TextAnchor::MiddleLeft;
        text.SetText(i ? "Long ones begin at the left, so that they read well." : "好的！");
    }
    Text& gold = Words(panel, {20, 134, 390, 40}, "", 26, Skin::gold, TextAnchor::MiddleCenter);
    // One tween serves all the runs. It takes 1.6 seconds, less than the 3 seconds between two
    // starts, so the number rests before it climbs again.
    auto& run = gold.sceneObject().AddComponent<TweenFloat>([](TweenFloat& made) {
        made.Duration = 1.6f;
        made.EaseFunc = Ease::OutCubic;
    });
    run.SetCallbacks([&gold](float value) { gold.SetText(fmt::format("{:.0f} 金币", value)); }, nullptr);
    // The counter lives in the closure, hence the mutable. Turn 0 starts at once and runs from 0
    // to 800, turn 1 starts at 3 seconds and runs from 800 to 1600, so each run begins where the
    // last one ended.
    EachFrame(panel.sceneObject(), [&run, turn = 0](float time) mutable {
        if (time < float(turn) * 3) return;
        run.StartTween(float(turn) * 800, float(turn + 1) * 800);
        ++turn;
    });
}

// The order matters: component types are registered before objects use them, and the styles are
// installed before the first panel sets a text.
void Build() {
    RegisterGUITypes();
    RegisterUITypes();
    Register<LetterStyles>("sample.LetterStyles");
    Eye({0, 3, -9}, {0, 1.2f, 0});
    InstallStyles();
    Transform& screen = Screen();
    Box(screen, {}, {0.2f, 0.26f, 0.36f, 1}, nullptr).rectTransform().Fill();
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {
        {"Styles 样式", AddStyles}, {"Metal 金属", AddTexture}, {"Links 链接", AddLinks}, {"Sides 对齐", AddSides}};
    // Fills two columns row by row: panel 3 lands at x = 30 + 460 = 490 and y = 50 + 262 = 312.
    for (size_t i = 0; i < std::size(panels); ++i)
        panels[i].second(Panel(screen, {30 + float(i % 2) * 460, 50 + float(i / 2) * 262, 440, 210}, panels[i].first));
}

}  // namespace

void AddLettersScene() {
    SampleScenes::Add("letters", "Texts with styles, metal, cloth behind links, sides of their own, running numbers",
                      Build);
}

}  // namespace sample
