#include "client/gui/GUITypes.h"
#include "client/gui/lists/UIChatQuickView.h"
#include "client/ui/UITypes.h"
#include "client/ui/text/ChatTexts.h"
#include "engine/core/Time.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct FullBox : CSGUIChatBoxBaseTMP {
    bool isFullBox() const override { return true; }
    BOOST_DESCRIBE_CLASS(FullBox, (CSGUIChatBoxBaseTMP), (), (), ())
};

struct ChatBoxListTest : testing::Test {
    TestWorld world;
    CSGUIChatBoxList* list;

    ChatBoxListTest() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        Register<FullBox>("FullBox");
        ScrollRect& scroll = Make("scroll", {300, 250}).AddComponent<ScrollRect>();
        scroll.content = &RectTransform::Of(Make("content", {300, 0}, &scroll.transform()));
        list = &scroll.sceneObject().AddComponent<CSGUIChatBoxList>([](CSGUIChatBoxList& made) {
            made.ChatPrefab = {&Template<CSGUIChatBoxBaseTMP>("simple"), &Template<FullBox>("full")};
            made.ChatTime = &Template<ChatTimeScript>("time");
        });
    }
    ~ChatBoxListTest() override { ChatTexts::FindNotice = nullptr; }

    static SceneObject& Make(const std::string& name, const Vec2& size, Transform* parent = nullptr) {
        SceneObject& made = SceneObject::Create(name, parent);
        RectTransform& place = RectTransform::Of(made);
        place.SetAnchors({0, 1}, {0, 1});
        place.SetPivot({0, 1});
        place.SetAnchoredPosition({});
        place.SetSizeDelta(size);
        return made;
    }
    template <class Box>
    static SceneObject& Template(const std::string& name) {
        SceneObject& made = Make(name, {300, 100});
        made.SetActive(false);
        auto& text = Make("text", {200, 40}, &made.transform()).AddComponent<TextMeshProOspreyChatBox>();
        made.AddComponent<Box>([&](Box& box) { box.ChatField = &text; });
        return made;
    }
    CSGUIChatBoxBaseTMP* Say(const std::string& text, int index = 0, const std::string& sender = "ChatWindow",
                             std::optional<int> type = std::nullopt) {
        return list->OnRecvSystemMessage(index, "", sender, text, "", nullptr, type);
    }
    std::string Lines() const {
        std::string all;
        for (const auto& item : list->ItemList) all += item->GetComponent<CSGUIChatBoxBaseTMP>()->text() + "|";
        return all;
    }
};

TEST_F(ChatBoxListTest, OldestMessageIsDroppedAndTheNewestShown) {
    list->MaxEntry = 3;
    Say("1");
    list->AddChatTime("12:00");
    Say("2");
    Say("3");
    EXPECT_EQ(Lines(), "1|<color=#BA5F00>12:00</color>|2|3|") << "a time entry must not count as a message";
    Say("4");
    EXPECT_EQ(Lines(), "<color=#BA5F00>12:00</color>|2|3|4|");
    world.Frame(0.02f);
    EXPECT_EQ(list->ItemList[1]->anchoredPosition().y, -28);
    EXPECT_EQ(list->Content->anchoredPosition().y, 328 - 250) << "must be scrolled to the newest message";
    EXPECT_FALSE(list->ItemList[0]->sceneObject().activeSelf()) << "a message out of view must be inactive";
    Say("5");
    EXPECT_EQ(Lines(), "3|4|5|") << "a time entry must be removed with the message below it";
    const int made = list->Content->childCount();
    list->Clear();
    for (const char* text : {"a", "b", "c"}) Say(text);
    world.Frame(0.02f);
    EXPECT_LE(list->Content->childCount(), made) << "boxes must be reused";
    EXPECT_EQ(Lines(), "a|b|c|");
    EXPECT_TRUE(std::ranges::is_sorted(list->ItemList, {}, [](const auto& item) { return item->siblingIndex(); }))
        << "the text of a line would lie over the sender's name in the next one, and take its clicks";
}

TEST_F(ChatBoxListTest, ChatBoxHeightFitsItsText) {
    struct Case {
        std::string text;
        float height;
    };
    for (const Case& each : {Case{std::string(40, 'a'), 100},
                             {std::string(70, 'a'), 140},
                             {"<color=red>" + std::string(70, 'a') + "</color>", 140},
                             {"a\nb\nc\nd\ne", 140},
                             {std::string(70, '<'), 140}})
        EXPECT_EQ(Say(each.text, 1)->ChatBoxRectTransform->sizeDelta().y, each.height) << each.text;
}

TEST_F(ChatBoxListTest, ErrorInOneMessageKeepsTheOthersInPlace) {
    int told = 0;
    list->onChatMessageWillDisplay = [&](ChatStruct*) {
        if (++told == 1) throw InvalidOperation("nothing is known of that one");
    };
    Say("1");
    Say("2");
    world.Frame(0.02f);
    EXPECT_EQ(told, 2);
    EXPECT_EQ(list->ItemList[1]->anchoredPosition().y, -100);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("nothing is known")));
}

TEST_F(ChatBoxListTest, SmallPanelLimitsRepeatedSystemMessages) {
    ChatTexts::FindNotice = [](int type) -> std::optional<ChatTexts::NoticeRule> {
        if (type == 3) return std::nullopt;
        return ChatTexts::NoticeRule{type == 1, 5};
    };
    Time::SetRealTime(100);
    EXPECT_TRUE(Say("first", 0, "BottomPanel", 1));
    Time::SetRealTime(102);
    EXPECT_FALSE(Say("too soon", 0, "BottomPanel", 1));
    EXPECT_TRUE(Say("elsewhere", 0, "ChatWindow", 1));
    EXPECT_FALSE(Say("never there", 0, "BottomPanel", 2));
    EXPECT_TRUE(Say("unknown", 0, "BottomPanel", 3));
    Time::SetRealTime(106);
    EXPECT_TRUE(Say("again", 0, "BottomPanel", 1));
}

TEST_F(ChatBoxListTest, TextsAreFormattedForTheirBox) {
    list->ChatPrefab[0]->GetComponent<CSGUIChatBoxBaseTMP>()->LeftContentSpace = 12;
    list->ChatPrefab[0]->GetComponent<CSGUIChatBoxBaseTMP>()->IsNobr = true;
    EXPECT_EQ(Say("hello", 7)->text(), "<line-indent=12><nobr>hello</nobr></line-indent>");
    list->ChatPrefab[0] = nullptr;
    std::string heard;
    ChatTexts::DebugLog = [&](const std::string& text) { heard = text; };
    list->Clear();
    list->AppendChat(0, nullptr);
    list->AppendChat(0, nullptr);
    EXPECT_EQ(heard, "AppendChat null == item");
    ChatTexts::DebugLog = nullptr;
}

TEST_F(ChatBoxListTest, DestroyedChatBoxIsNotLaidOut) {
    Destroy(Say("gone")->sceneObject());
    Say("stays");
    list->RecycleAt(1);
    world.Frame(0.02f);
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
}

TEST_F(ChatBoxListTest, MessagesCanArriveWhileTheListIsHidden) {
    SceneObject& window = SceneObject::Create("window");
    list->transform().SetParent(&window.transform());
    window.SetActive(false);
    Say("one");
    list->AppendChat(1, nullptr);
    list->AddChatTime("12:00");
    Say("two");
    EXPECT_EQ(Lines(), "one||<color=#BA5F00>12:00</color>|two|");
    window.SetActive(true);
    world.Frame(0.02f);
    for (const auto& item : list->ItemList) EXPECT_EQ(item->parent(), list->Content.get());
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());

    // This list has never been shown.
    SceneObject& hidden = Make("hidden", {300, 250});
    hidden.SetActive(false);
    hidden.AddComponent<ScrollRect>().content = &RectTransform::Of(Make("content", {300, 0}, &hidden.transform()));
    auto& later = hidden.AddComponent<CSGUIChatBoxList>([&](auto& made) { made.ChatPrefab = list->ChatPrefab; });
    EXPECT_TRUE(later.OnRecvSystemMessage(0, "", "ChatWindow", "early", ""));
    hidden.SetActive(true);
    world.Frame(0.02f);
    EXPECT_EQ(later.ItemList.size(), 1u);
}

TEST_F(ChatBoxListTest, QuickViewShowsLinesOneAfterAnother) {
    UIChatQuickView& panel = SceneObject::Create("panel").AddComponent<UIChatQuickView>();
    for (const char* name : {"a", "b"})
        panel.oneLiner.emplace_back(
            Instantiate(Template<CSGUIChatBoxBaseTMP>(name)).GetComponent<CSGUIChatBoxBaseTMP>());
    panel.AddOneliner("first");
    panel.AddOneliner("second");
    EXPECT_EQ(panel.oneLiner[0]->text(), "first");
    EXPECT_FALSE(panel.oneLiner[1]->sceneObject().activeSelf());
    for (int i = 0; i < 80; ++i) world.Frame(0.1f);
    EXPECT_EQ(panel.oneLiner[1]->text(), "second");
    EXPECT_FALSE(panel.oneLiner[0]->sceneObject().activeSelf());
    for (int i = 0; i < 80; ++i) world.Frame(0.1f);
    EXPECT_FALSE(panel.oneLiner[1]->sceneObject().activeSelf());
}

}  // namespace
}  // namespace client
