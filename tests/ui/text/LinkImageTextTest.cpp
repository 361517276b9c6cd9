#include "client/gui/GUITypes.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/LinkImageHandlers.h"
#include "engine/content/Template.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct LinkImageTextTest : testing::Test {
    TestScreen screen;
    LinkImageText* text;
    std::string told;

    LinkImageTextTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        text = &screen.Add<LinkImageText>("text", {100, 100, 400, 300});
        text->SetFontSize(20);
        text->SetColor(Color::black);
        text->onHRefClick = [this](const std::string& name, const std::string& value) {
            told += name + "=" + value + " ";
        };
        text->onButtonClick = [this](const std::string& tag) { told += tag + " "; };
        text->OnClickEvent.calls.push_back({text, "ClickAction", {}});
        screen.Add<UIImage>("ground", {0, 0, 800, 600}).transform().SetSiblingIndex(0);
        SceneObject& picture = screen.Add<UIImage>("picture", {0, 0, 20, 20}).sceneObject();
        picture.SetActive(false);
        picture.AddComponent<Button>();
        RectTransform::Of(picture).SetAnchors({0, 0}, {0, 0});
        SceneObject& animated = SceneObject::Create("player", &picture.transform());
        animated.AddComponent<UIImage>().SetColor(Color::red);
        animated.AddComponent<SpriteAnimationPlayer>();
        text->ImagePrefab = picture.GetComponent<UIImage>();
        text->ImageAlign = {};
    }
    ~LinkImageTextTest() override { LinkImageText::globalHandlers = nullptr; }

    void Click(const Vec2& local) {
        PointerEventData event;
        event.position = Vec2{100, 100} + local;
        EventSystem::Run(text->sceneObject(), &PointerClickHandler::OnPointerClick, event);
    }
    std::string Shown(const std::string& written) {
        text->SetText(written);
        screen.Frame();
        return text->text();
    }
};

TEST_F(LinkImageTextTest, LinksAreColouredUnderlinedAndClickable) {
    EXPECT_EQ(Shown("buy <a;Sword;#ff0000;ZhuangBeiId,5;/> now"), "buy\u00A0<color=#ff0000>Sword</color>\u00A0now");
    const LinkImageText::HrefInfo& link = text->links()[0];
    EXPECT_EQ(link.id, 18u) << "the index of the \">\" that closes the opening tag";
    EXPECT_EQ(link.startIndex, 4 * 4);
    EXPECT_EQ(link.endIndex, 9 * 4 - 1);
    ASSERT_EQ(link.boxes.size(), 1u);
    const Rect box = link.boxes[0];
    const Vec2 under = Vec2{100, 100} + Vec2{box.center().x, box.y - text->m_UnLineOffset + text->m_UnLineHeight / 2};
    EXPECT_GT(screen.At(under.x / 800, under.y / 600).r, 0.5f);
    EXPECT_LT(screen.At(under.x / 800, under.y / 600).g, 0.5f) << "a red line is drawn below the link";
    Click(box.center());
    Click({box.xMax() + 5, box.center().y});
    EXPECT_EQ(told, "Sword=ZhuangBeiId,5 ");

    Shown("<a;Sword;#ff0000;notLink;/>");
    EXPECT_THAT(text->links()[0].boxes, testing::IsEmpty());
    Click(box.center());
    EXPECT_EQ(told, "Sword=ZhuangBeiId,5 ");
    EXPECT_EQ(Shown("···"), "");
}

TEST_F(LinkImageTextTest, PlaceholderTextOfATemplateCanBeCleared) {
    text->Text::SetText("Name of the item");
    EXPECT_EQ(Shown(""), "");
}

TEST_F(LinkImageTextTest, EachLineOfALinkIsClickable) {
    text->SetAlignment(TextAnchor::UpperCenter);
    Shown("I <3 you <a;" + std::string(60, 'w') + ";red;1;/>");
    ASSERT_GE(text->links()[0].boxes.size(), 2u);
    const std::vector<Rect>& boxes = text->links()[0].boxes;
    EXPECT_LT(boxes.back().yMax(), boxes[0].yMax());
    EXPECT_GT(boxes.back().x, boxes[1].x - 0.1f);
    Click(boxes.back().center());
    EXPECT_EQ(told.substr(0, 2), "ww");
}

TEST_F(LinkImageTextTest, GradientsRunAcrossALink) {
    const Strong<GameConfigAsset> config = MakeAsset<GameConfigAsset>();
    config->GlobalGradient["dawn"].colorKeys = {{Color::red, 0}, {Color::blue, 1}};
    GameConfigAsset::SetGlobalConfig(config);
    EXPECT_EQ(Shown("<a;MMMM;dawn;1;/>"), "<color=dawn>MMMM</color>");
    const Rect box = text->links()[0].boxes[0];
    const float low = (100 + box.y - text->m_UnLineOffset + 1) / 600;
    EXPECT_GT(screen.At((100 + box.x + 3) / 800, low).r, 0.7f);
    EXPECT_GT(screen.At((100 + box.xMax() - 3) / 800, low).b, 0.7f);
    text->EnableUnline = false;
    Shown("<a;" + std::string(40, 'M') + ";dawn;1;/>");
    ASSERT_GE(text->links()[0].boxes.size(), 2u);
    const Rect first = text->links()[0].boxes[0];
    const auto isColoured = [&](float from, const Color& wanted) {  // whether a letter at this place has this colour
        for (float x = from; x < from + 16; ++x)
            if (Near(screen.At((100 + x) / 800, (100 + first.center().y) / 600), wanted, 0.25f)) return true;
        return false;
    };
    EXPECT_TRUE(isColoured(first.x, Color::red)) << "the gradient starts anew in each line";
    EXPECT_TRUE(isColoured(first.xMax() - 16, Color::blue));
    GameConfigAsset::SetGlobalConfig(nullptr);
}

TEST_F(LinkImageTextTest, ImagesLieOverTheirPlaceholders) {
    Shown("a<quad size=26 ani=12 btn=wave pos=0,2,5 />b<quad size=26 ani=13 btn=jump pos=0,x,1 />");
    EXPECT_EQ(screen.world.TakeComplaints().size(), 2u) << "there are no such animations";
    ASSERT_EQ(text->imageCount(), 2u);
    const float letter = [&] {
        Text& plain = screen.Add<Text>("plain", {0, 0, 100, 100});
        plain.SetFontSize(20);
        plain.SetText("a");
        return plain.preferredWidth();
    }();
    const RectTransform& first = *text->images()[0]->rectTransform();
    EXPECT_NEAR(first.localPosition().x, letter + 5, 1) << "behind the first letter, plus its offset";
    text->images()[0]->button()->onClick.Fire();
    EXPECT_EQ(told, "wave ");

    Shown("<quad size=26 btn=again ani=1/>");
    screen.world.TakeComplaints();
    EXPECT_EQ(text->images().size(), 2u) << "the image is kept for later";
    EXPECT_FALSE(text->images()[1]->button()->enabled());
    text->images()[0]->button()->onClick.Fire();
    EXPECT_EQ(told, "wave ") << "options before the animation are ignored";
    Shown("<quad size=26 ani=1 btn=again />");
    screen.world.TakeComplaints();
    EXPECT_TRUE(text->images()[0]->button()->enabled());
    text->images()[0]->button()->onClick.Fire();
    EXPECT_EQ(told, "wave again ");
}

TEST_F(LinkImageTextTest, PictureKeepsNothingOfTheOneBeforeIt) {
    const Strong<SpriteAnimation> sticker = MakeAsset<SpriteAnimation>();
    sticker->isSetNative = sticker->loop = true;
    sticker->size = {90, 70};
    sticker->spriteFrames.resize(2);
    Shown("<quad size=26 ani=12 />");
    SpriteAnimationPlayerBase& player = *text->images()[0]->spriteAnimation();
    const RectTransform& place = RectTransform::Of(player.sceneObject());
    const Vec2 usual = place.sizeDelta();
    player.PlayAnimation(sticker.get());
    player.SetSpriteAnimationColor(Color::green);
    screen.Frame();
    ASSERT_EQ(place.sizeDelta(), sticker->size);
    Shown("<quad size=26 ani=13 />");
    EXPECT_EQ(place.sizeDelta(), usual);
    EXPECT_EQ(player.visualize->color(), Color::red);
    screen.world.TakeComplaints();  // There are no such animations.
}

TEST_F(LinkImageTextTest, GlobalHandlersGetClicksOnTextsWithoutTheirOwnCallback) {
    struct Handlers : LinkImageText::GlobalHandlers {
        std::string heard;
        std::string GetColorAlias(const std::string& input) override { return input == "rare" ? "#00ff00" : input; }
        void OnHRefClickEvent(const std::string& which, float, float, const std::string& name, const std::string&,
                              SceneObject*) override {
            heard += which + ":" + name + " ";
        }
        void OnFieldClickEvent(const std::string&, float x, float, int prefabType, int channel, SceneObject*) override {
            heard += fmt::format("{} {} {} ", x, prefabType, channel);
        }
    };
    auto handlers = std::make_shared<Handlers>();
    LinkImageText::globalHandlers = handlers;
    text->onHRefClick = nullptr;
    EXPECT_EQ(Shown("<a;Sword;rare;1;/>"), "<color=#00ff00>Sword</color>");
    Click(text->links()[0].boxes[0].center());
    Click({200, 20});
    EXPECT_EQ(handlers->heard, "text:Sword 300 4 -666666 ");
}

TEST_F(LinkImageTextTest, HostileTextsTakeOnlyLinearTime) {
    std::string infinite, pictures;
    for (int i = 0; i < 3000; ++i) infinite += "<a;x;red;1 <quad size=1 ";
    for (int i = 0; i < 300; ++i) pictures += "<quad size=9 ani=0 />";
    const std::clock_t start = std::clock();
    Shown(infinite);
    EXPECT_THAT(text->links(), testing::IsEmpty());
    Shown(pictures);
    screen.world.TakeComplaints();
    EXPECT_EQ(text->imageCount(), 300u) << "the game's own texts may show any number of images";
    EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
}

TEST_F(LinkImageTextTest, ButtonInAChatLineRunsTheCommandOfThatLine) {
    const auto made = Template::FromJson(R"({"components": {"LinkImageText": {}, "LinkImageText2": {}}, "children": [
        {"name": "picture", "children": [{"name": "Ok", "components": {"Button": {"onClick": {"calls": [
            {"target": "../..", "operation": "OnBtnClick", "argument": {"object": "."}}]}}}}]}]})");
    SceneObject& line = Instantiate(*made, {.parent = &screen.canvas->transform()});
    ChatTexts::OnHRefClickEvent = [this](auto&, float, float, auto&, const std::string& value, auto*) {
        told += value;
    };
    line.GetComponent<LinkImageText>()->SetRawText("join opera=team,7");
    line.GetComponentInChildren<Button>()->onClick.Fire();
    ChatTexts::OnHRefClickEvent = nullptr;
    EXPECT_EQ(told, "team,7");
}

}  // namespace
}  // namespace client
