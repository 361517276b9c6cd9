// Chat and trade: lines with links and animated icons, a button that counts while it is held, an item to drag into a
// slot, and texts with gradients and styles.
#include "client/gui/GUITypes.h"
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "client/ui/text/TextMeshProGradient.h"
#include "client/ui/text/TextStyleParser.h"
#include "client/ui/touch/CSGUIButtonPressEventHandler.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/ui/RectMask.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

// Provides the animated icons in chat lines, which the game would load from bundles.
struct Signs : client::LinkImageText::GlobalHandlers {
    Strong<client::SpriteAnimation> star = MakeAsset<client::SpriteAnimation>();
    Signs() {
        star->loop = true;
        // Eight sprites, 3 to 10, at 0.09 each make a round of 0.72.
        for (int i = 3; i < 11; ++i) star->spriteFrames.push_back({0.09f, Skin::signs().GetSprite(i)});
        // The handler captures this, so it depends on the object staying where it was built.
        // BuildTalk creates it in a shared_ptr, which keeps it in place. The string argument is
        // ignored: whatever it holds, the star plays.
        m_ImageOptions["ani"] = [this](auto&, auto& image, const std::string&) {
            image.spriteAnimation()->PlayAnimation(star.get());
            return false;
        };
    }
};

// The second line holds two links, so a click has to report which one was hit. The last two lines
// carry the ani tag that Signs answers.
constexpr const char* talk[] = {"<a;Mira;#a6e3c8;mira;/>  月光石换月刃，有人要吗？",
                                "<a;老陈;#f2c46e;chen;/>  我有一把 <a;Moon Blade;#ff9a3d;level-12;/>",
                                "<a;Tobias;#a6b8f2;tobias;/>  Meet me by the well <quad size=20 ani=star />",
                                "<a;Mira;#a6e3c8;mira;/>  <quad size=20 ani=star /> 一会儿见！"};

// Builds a hidden icon as the line's image prefab, then the line itself. The icon carries a
// SpriteAnimationPlayer because the handler in Signs plays the star through the image's
// spriteAnimation().
client::LinkImageText& TalkLine(Transform& parent, const Rect& place, const std::string& text) {
    UIImage& sign = Box(parent, {0, 0, 20, 20}, Color::white, nullptr);
    sign.rectTransform().SetPivot({});
    sign.sceneObject().AddComponent<client::SpriteAnimationPlayer>();
    sign.sceneObject().SetActive(false);
    auto& line = SceneObject::Create("Line", &parent).AddComponent<client::LinkImageText>();
    Lay(line, place);
    line.SetFontSize(16);
    line.SetColor(Skin::paper);
    // The prefab, its alignment and the click call are in place before SetText, so the line has
    // them when its text first arrives.
    line.ImagePrefab = &sign;
    line.ImageAlign = {0, 0.1f};
    // The target method is given as a string, so renaming ClickAction would not be caught by the
    // compiler here.
    line.OnClickEvent.calls.push_back({&line, "ClickAction", {}});
    line.SetText(text);
    return line;
}

void MakeTalk(Transform& screen) {
    Transform& window = Panel(screen, {40, 40, 480, 250}, "闲聊 Talk");
    Text& answer = Words(window, {20, 206, 440, 26}, "Touch a name or a thing", 14, Skin::mist);
    answer.sceneObject().SetName("Answer");
    float y = 56;
    for (const char* text : talk) {
        client::LinkImageText& line = TalkLine(window, {20, y, 440, 26}, text);
        // Capturing by reference is fine after this function returns, because answer refers to a
        // scene object and not to a local. It must live as long as the lines do, and both belong
        // to the same window.
        line.onHRefClick = [&](const std::string& name, const std::string& value) {
            answer.SetText(name + ": " + value);
        };
        y += 36;
    }
}

void MakeTrade(Transform& screen) {
    Transform& window = Panel(screen, {560, 40, 360, 250}, "交易 Trade");
    Text& amount = Words(window, {150, 60, 60, 40}, "0", 24, Skin::gold, TextAnchor::MiddleCenter);
    amount.sceneObject().SetName("Amount");
    auto& more = PushButton(window, {226, 62, 110, 36}, "Hold +")
                     .sceneObject()
                     .AddComponent<client::CSGUIButtonPressEventHandler>();
    // The sum sits behind a shared_ptr, so copies of the callback go on counting together and the
    // lambda needs no mutable. Steps of 1, 1 and 5 would show 1, 2 and 7.
    more.OnPressingCallback.Add(
        [&, sum = std::make_shared<int>(0)](int step) { amount.SetText(std::to_string(*sum += step)); });

    std::vector<RectTransform*> slots;
    for (int i = 0; i < 3; ++i)
        slots.push_back(&Box(window, {130.0f + 70 * float(i), 150, 60, 60}, Skin::well).rectTransform());
    UIImage& thing = Box(window, {24, 150, 60, 60}, Skin::slate);
    thing.sceneObject().SetName("Thing");
    Box(thing.transform(), {10, 10, 40, 40}, Color::white, Skin::signs().GetSprite("gem")).raycastTarget = false;
    UIImage& picture = Box(window, {24, 150, 40, 40}, Color::white, Skin::signs().GetSprite("gem"));
    // The picture is created after the thing and in the same corner, so it would lie over it and
    // could catch the touch meant for the drag.
    picture.raycastTarget = false;
    // Scale zero keeps the picture out of sight at rest. The gem seen in the box is a separate
    // child.
    picture.transform().SetLocalScale({});
    auto& drag = thing.sceneObject().AddComponent<client::CSGUIDragMoveItem>();
    drag.m_MoveItem = &picture.rectTransform();
    drag.SetListTargetRectTrans(slots);
    // Takes a copy of the vector, which is a local. The index counts in the same order as the list
    // given to SetListTargetRectTrans, so both must come from the same slots.
    drag.OnOverlapsAction = [slots](int slot) {
        Box(*slots[size_t(slot)], {10, 10, 40, 40}, Color::white, Skin::signs().GetSprite("gem")).raycastTarget = false;
    };
}

void MakeTitles(Transform& screen) {
    Transform& window = Panel(screen, {40, 320, 880, 230});
    TextMeshGraphic& across = RichWords(window, {30, 30, 820, 60}, "山谷里的一晚 One evening in the valley", 40);
    auto& dawn = across.sceneObject().AddComponent<client::TextMeshProGradient>();
    // Spreads the gradient over the text as a whole: orange at the left, yellow in the middle,
    // blue at the right. The title below leaves this setting at its default.
    dawn.perQuad = false;
    dawn.horizontalGradient.colorKeys = {
        {{1, 0.55f, 0.35f, 1}, 0}, {{1, 0.85f, 0.45f, 1}, 0.5f}, {{0.5f, 0.85f, 1, 1}, 1}};
    TextMeshGraphic& each = RichWords(window, {30, 100, 820, 50}, "Letter by letter 一字一色", 30);
    auto& metal = each.sceneObject().AddComponent<client::TextMeshProGradient>();
    metal.verticalGradient.colorKeys = {{{0.75f, 0.45f, 0.15f, 1}, 0}, {{1, 0.95f, 0.7f, 1}, 1}};

    auto rules = std::make_shared<client::TextStyleRuleGroupSetting>();
    // Only the first entry spells out std::pair; the loop takes the element type from it. The tag
    // t2 is the one written out in the text as {t2=burning}.
    for (auto [tag, color] : {std::pair("number", Skin::jade), {"bracket", Skin::gold}, {"t2", Skin::rose}}) {
        const Strong<client::TextStyleRule> rule = MakeAsset<client::TextStyleRule>();
        rule->tag = tag;
        rule->color = color;
        rules->AddRule(rule);
    }
    using Styles = client::TextStyleRuleGroupGlobalSetting;
    // The singleton and its "talk" setting must exist before Parse is called, as Parse is given
    // that name.
    Styles::singleton = MakeAsset<Styles>();
    Styles::singleton->AddSetting("talk", rules);
    Words(
        window, {30, 165, 820, 40},
        client::TextStyleParser::parser().Parse("攻击 Attack 120% (每级 +5), {t2=burning} for 8 seconds", "talk", true),
        20);
}

// Resets the global settings of texts when the scene ends.
class SharedLooks : public Component {
public:
    // Both are static and would outlive the scene. Dropping the handlers here also lets go of
    // Signs and, with it, the star animation.
    void OnDestroy() override {
        client::LinkImageText::globalHandlers = nullptr;
        client::TextStyleRuleGroupGlobalSetting::singleton = nullptr;
    }
    BOOST_DESCRIBE_CLASS(SharedLooks, (Component), (), (), ())
};

// Types are registered before the first component is added, and the icon handlers are set before
// MakeTalk, whose lines already contain icon tags.
void BuildTalk() {
    client::RegisterGUITypes();
    client::RegisterUITypes();
    Register<SharedLooks>("sample.SharedLooks");
    SceneObject::Create("Looks").AddComponent<SharedLooks>();
    client::LinkImageText::globalHandlers = std::make_shared<Signs>();
    Transform& screen = Screen();
    MakeTalk(screen);
    MakeTrade(screen);
    MakeTitles(screen);
}

}  // namespace

void AddTalkScene() {
    SampleScenes::Add("talk", "Lines with links and moving signs, held buttons, things to drag, texts in colours",
                      BuildTalk);
}

}  // namespace sample
