// Chat lines in text meshes: their markup, links, emoticons and the images behind links.
#include "client/gui/GUITypes.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/ChatTexts.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct ChatTextTest : testing::Test {
    TestScreen screen;
    TextMeshProOspreyChatBox* box;
    std::string told;

    ChatTextTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        const Strong<GameConfigAsset> config = MakeAsset<GameConfigAsset>();
        config->mTmpGradientDictionary["dawn"] = "0.25,1";
        GameConfigAsset::SetGlobalConfig(config);
        ChatTexts::ChatBiaoQingAnimation["12"] = {.startIndex = 4, .endIndex = 9};
        ChatTexts::ChatBiaoQingAnimation["cat"] = {1, 3, "cats", 60, "[$2 $1]", 8};
        ChatTexts::OnHRefClickEvent = [this](const std::string& which, float, float, const std::string& name,
                                             const std::string& value,
                                             SceneObject*) { told += which + ":" + name + "=" + value + " "; };
        box = &screen.Add<TextMeshProOspreyChatBox>("line", {100, 100, 400, 200});
        box->SetFontSize(24);
    }
    ~ChatTextTest() override {
        ChatTexts::ChatBiaoQingAnimation.Clear();
        ChatTexts::OnHRefClickEvent = nullptr;
        GameConfigAsset::SetGlobalConfig(nullptr);
    }
};

TEST_F(ChatTextTest, ChatMarkupBecomesTextMeshTags) {
    struct Case {
        const char *written, *shown;
    };
    TextPreprocessor reader;
    for (const Case& each :
         {Case{"plain <b>text</b>", "plain <b>text</b>"},
          {"<quad size=26 ani=5 /><quad size=26 ani=5 />", "<sprite anim=0,13,5><sprite anim=0,13,5>"},
          {"hi <quad size=26 ani=12 />", "hi <sprite anim=4,9,5>"},
          {"<quad size=26 ani=cat />", "<size=60><sprite=\"cats\" anim=1,3,8></size>"},
          {"<a;Sword;#ff0000;5;/>!", "<link=5><color=#ff0000>[Sword]</color></link>!"},
          {"<a;Sword;dawn;5;/>", "<link=5><gradient=0.25,1>[Sword]</gradient></link>"}})
        EXPECT_EQ(reader.PreprocessText(each.written), each.shown);
}

TEST_F(ChatTextTest, ClickOnALinkReachesTheChat) {
    box->SetText("<a;Sword;#ff0000;5;/>");
    screen.Frame();
    PointerEventData event;
    event.position = {130, 290};
    box->OnPointerClick(event);
    EXPECT_TRUE(event.used);
    event.position = {450, 290};
    box->OnPointerClick(event);
    EXPECT_EQ(told, "line:[Sword]=5 ");
}

TEST_F(ChatTextTest, CustomEmoticonsAreReplacedByTheirText) {
    box->SetText("<quad size=26 ani=12 />");
    EXPECT_FALSE(box->CheckIsCustomBiaoQing());
    EXPECT_TRUE(box->ReplaceCustomBiaoQing());
    EXPECT_EQ(box->text(), "<quad size=26 ani=12 />");
    box->SetText("a<quad size=30 ani=cat />");
    EXPECT_TRUE(box->CheckIsCustomBiaoQing());
    box->ReplaceCustomBiaoQing();
    EXPECT_EQ(box->text(), "a[cat 30]");
    EXPECT_FALSE(box->ReplaceCustomBiaoQing());
    ChatTexts::ChatBiaoQingAnimation["cat"].replaceStr = "<b>$0</b>";
    box->SetText("a<quad size=30 ani=cat />");
    box->ReplaceCustomBiaoQing();
    EXPECT_EQ(box->text(), "a<b><quad size=30 ani=cat /></b>");
}

TEST_F(ChatTextTest, BackgroundImagesAppearBehindLinksThatRequestThem) {
    SceneObject& shade = screen.Add<UIImage>("shade", {0, 0, 10, 10}).sceneObject();
    shade.SetActive(false);
    SceneObject& behind = SceneObject::Create("behind", &screen.canvas->transform());
    auto& extension = behind.AddComponent<TextMeshProOspreyChatBoxLinkExtension>([&](auto& made) {
        made.m_Target = box;
        made.m_LinkBackgroundPrefab = {&shade, &shade};
    });
    box->SetText("<a;Sword;#ff0000;b#1;/> <a;Shield;#ff0000;b#99999999999;/>");
    screen.Frame();
    box->SetColor(Color::green);  // These changes rebuild the mesh twice before the next LateUpdate.
    box->ForceMeshUpdate();
    screen.Frame();
    ASSERT_EQ(extension.shownCount(), 1u);
    const RectTransform& place = RectTransform::Of(behind.transform().children()[0]->sceneObject());
    const TextMeshCharacter& first = box->textInfo().characterInfo[0];
    EXPECT_FLOAT_EQ(place.anchoredPosition().x, first.bottomLeft.position.x);
    EXPECT_FLOAT_EQ(place.sizeDelta().y, first.ascender - first.descender);
    EXPECT_THAT(screen.world.TakeComplaints(), testing::IsEmpty());

    box->SetText("<a;אבג;#ff0000;b#1;/>");
    screen.Frame();
    screen.Frame();
    const std::vector<TextMeshCharacter>& hebrew =
        box->textInfo().characterInfo;  // "[אבג]", in which "]" is at the left
    EXPECT_FLOAT_EQ(place.anchoredPosition().x, hebrew[4].bottomLeft.position.x);
    EXPECT_FLOAT_EQ(place.sizeDelta().x, hebrew[0].topRight.position.x - hebrew[4].bottomLeft.position.x);

    box->SetText("<a;Sword;#ff0000;b#9;/>");
    screen.Frame();
    screen.Frame();
    EXPECT_EQ(extension.shownCount(), 0u);
    EXPECT_THAT(screen.world.TakeComplaints(), testing::Each(testing::StartsWith("Spawn(")));
}

}  // namespace
}  // namespace client
