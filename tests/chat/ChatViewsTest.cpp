#include "ChatWorld.h"

#include "client/chat/ChatTypes.h"
#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"
#include "client/chat/ui/CSGUIChatBoxTMP.h"
#include "client/chat/ui/ChatActorViews.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/FriendChatWindow.h"
#include "client/gui/GUITypes.h"
#include "client/gui/lists/EnhancedScrollerLua.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/text/PlayerMarkup.h"
#include "client/ui/touch/UIScrollRect2.h"
#include "engine/content/Template.h"
#include "engine/text/Text.h"
#include "engine/ui/controls/Button.h"

namespace client {
namespace {

struct ChatViewsTest : testing::Test {
    ChatWorld client;
    SceneObject& root = SceneObject::Create("Canvas");
    CSGUIChatBoxList* list = nullptr;

    template <class T>
    T& Part(const std::string& name, Transform& parent) {
        SceneObject& object = SceneObject::Create(name, &parent);
        RectTransform::Of(object).SetSizeDelta({300, 100});
        return object.GetOrAddComponent<T>();
    }
    template <class Box>
    Ref<Box> Template(const std::string& name) {
        SceneObject& object = SceneObject::Create(name, &root.transform());
        object.SetActive(false);
        RectTransform::Of(object).SetSizeDelta({400, 100});
        auto& text = Part<TextMeshProOspreyChatBox>("Text", object.transform());
        return &object.AddComponent<Box>([&](Box& box) { box.ChatField = &text; });
    }

    // Creates a chat view with four templates: 0 for system messages, 1 for other players, 2 for the local player, 3
    // for a second entry that a message can add below its first.
    template <class Handler>
    Handler& MakeView(const std::string& name, int channel) {
        SceneObject& object = SceneObject::Create(name, &root.transform());
        object.SetActive(false);
        auto& content = Part<RectTransform>("Content", object.transform());
        object.AddComponent<UIScrollRect2>().content = &content;
        list = &object.AddComponent<CSGUIChatBoxList>();
        list->MaxEntry = 30;
        list->ChatPrefab = {&Template<CSGUIChatBoxSimpleTMP>("notice")->sceneObject(),
                            &Template<CSGUIChatBoxTMP>("others")->sceneObject(),
                            &Template<CSGUIChatBoxTMP>("own")->sceneObject(),
                            &Template<CSGUIChatBoxTMP>("extra")->sceneObject()};
        auto& handler = object.AddComponent<Handler>();
        handler.mCurrentChannel = channel;
        handler.ChatBoxList = list;
        object.SetActive(true);
        return handler;
    }
    void Ban(int64_t actor) {
        client.Begin().WriteInt64(actor);
        client.packet.BeginRead_Test(9, 13);
        ChatInterface::Recv_9_13Msg(client.packet);
    }
    // Returns the template and text of each entry, from top to bottom: "template text|".
    std::string Lines() const {
        std::string lines;
        for (const Ref<RectTransform>& item : list->ItemList) {
            const auto* box = item->GetComponent<CSGUIChatBoxBaseTMP>();
            lines += fmt::format("{} {}|", box->PrefabIndex, box->text());
        }
        return lines;
    }
};

TEST_F(ChatViewsTest, MessagesUseTheTemplateOfTheirTypeOrAnExistingDefault) {
    MakeView<ChatSimpleMessageHandler>("BottomPanel", 100);
    ChatInterface::InitButtomChanelSetDic({0, 1, 4}, {1, 1, 1});
    ChatInterface::InitAutoPlaySetting({0, 1, 4}, {0, 1, 0}, 0);
    client.Public(1, 7, "hello");
    client.Public(1, 1, "mine", 0, R"({"appendPrefabIndex": 3})");
    client.Public(1, 7, "wild", 0, R"({"resetPrefabIndex": 88, "appendPrefabIndex": -5})");
    client.Public(1, 7, "<v_o_i_c_e len=7 id=a1 />words");
    ChatInterface::PutSystemMessageMySelf(0, 3, "rain", "");
    EXPECT_EQ(Lines(), "1 hello|2 mine|3 mine|1 wild|1 words|0 rain|");
    EXPECT_EQ(std::exchange(ChatInterface::VoiceAutoPlayPool.At(1), {}), std::vector<std::string>{"a1"});
    Ban(7);
    EXPECT_EQ(Lines(), "2 mine|3 mine|0 rain|");

    client.Public(1, 7, "looks like a notice", 0, R"({"resetPrefabIndex": 0})");
    Ban(7);
    // This message reuses the box of the banned player's message.
    ChatInterface::PutSystemMessageMySelf(0, 3, "wind", "");
    Ban(7);
    EXPECT_EQ(Lines(), "2 mine|3 mine|0 rain|0 wind|");
    client.world.TakeComplaints();
    ChatInterface::InitSysShowPos({3}, {9}, {0x20}, {true}, {0});
    ChatInterface::PutSystemMessageMySelf(0, 3, "hail", "");
    EXPECT_EQ(Lines(), "2 mine|3 mine|0 rain|0 wind|0 hail|")
        << "a channel title without a name must not lose the message";
    EXPECT_THAT(client.world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("key为:9")));
}

TEST_F(ChatViewsTest, WindowShowsTheChannelsMessagesAndThenNewOnes) {
    client.Public(1, 7, "a");
    client.Public(1, 7, "gone", 0, R"({"msgVaild": 1})");
    client.Public(1, 7, "b", 0, R"({"sendTime": 50})");
    static_cast<ChatStruct&>(*ChatInterface::FindChannel(1)->GetMessageList()[1])
        .actorInfo()
        ->safeJsonData()
        .ExpirationTime = DateTime::Now() - std::chrono::seconds(1);
    auto& handler = MakeView<ChatMessageHandler>("Window", 1);
    handler.ReadBufferPerUpdate = 1;
    client.world.Frame(0.02f);
    EXPECT_EQ(Lines(), "1 a|");
    client.Public(1, 7, "c");  // This message appears together with the older ones.
    client.world.Frames(4);
    EXPECT_EQ(Lines(), "1 a|1 b|1 c|");
    client.Public(1, 7, "d");
    client.Private(8, "psst");
    EXPECT_EQ(Lines(), "1 a|1 b|1 c|1 d|");
    client.chat.UpdateChannelMessageSendTime(1, 50);
    EXPECT_FALSE(client.chat.IsNewMessageOnChannel(1));  // The message was shown, so it counts as read.
    handler.SetPause(true);
    handler.SetPause(false);
    client.world.Frames(3);
    EXPECT_EQ(Lines(), "1 a|1 b|1 c|1 d|");
    handler.SetCurrentChannel(1);
    handler.SetPause(true);  // The view is paused before it has built the list of the new channel.
    client.Public(1, 7, "e");
    handler.SetPause(false);
    client.world.Frames(6);
    EXPECT_EQ(Lines(), "1 a|1 b|1 c|1 d|1 e|");
}

TEST_F(ChatViewsTest, ReopenedWindowShowsMessagesReceivedMeanwhile) {
    auto& handler = MakeView<ChatMessageHandler>("Window", 100);
    SceneObject& window = handler.sceneObject();
    window.AddComponent<ChatWindow>().ChatHandler = &handler;
    client.Public(1, 7, "a");
    client.world.Frames(3);
    for (const char* text : {"b", "c"}) {
        window.SetActive(false);
        client.Public(1, 7, text);
        ChatInterface::PutSystemMessageMySelf(0, 3, "rain", "");
        window.SetActive(true);
        client.world.Frames(3);
    }
    client.Private(7, "psst");
    client.Private(8, "hey", 0, "Bob");
    const std::string all = "1 a|1 b|0 rain|1 c|0 rain|1 psst|1 hey|";
    EXPECT_EQ(Lines(), all) << "private messages of all partners must be shown";
    handler.SetCurrentChannel(100);
    client.world.Frames(3);
    EXPECT_EQ(Lines(), all);
}

TEST_F(ChatViewsTest, PrivateMessageSeenInTheAllChannelKeepsItsUnreadMarker) {
    ChatInterface::mChatMessageBuffer.At(4)->HasRedpointInChatWin = true;
    SceneObject& tabs = SceneObject::Create("tabs", &root.transform());
    for (const char* id : {"0", "1", "4", "100"}) {
        SceneObject& tab = SceneObject::Create(id, &tabs.transform());
        SceneObject::Create("Marker", &tab.transform()).SetActive(false);
    }
    auto& handler = MakeView<ChatMessageHandler>("Window", 100);
    auto& window = handler.sceneObject().AddComponent<ChatWindow>([&](ChatWindow& made) {
        made.ChatHandler = &handler;
        made.ButtonPanel = &tabs.transform();
    });
    const SceneObject& marker = tabs.transform().Find("4/Marker")->sceneObject();
    client.world.Frame(0.1f);  // A talk whose last message came at time 0 isn't selected.
    client.Private(7, "psst");
    client.world.Frames(5, 0.1f);
    EXPECT_EQ(Lines(), "1 psst|");
    EXPECT_TRUE(marker.activeSelf()) << "a message seen in another channel must leave the marker";
    window.SetCurrentChannel(4);
    client.world.Frames(5, 0.1f);
    EXPECT_FALSE(marker.activeSelf());
    ChatInterface::Req_SendPrivateMsg("hi", nullptr, 0, "");
    window.SetCurrentChannel(100);  // The player selects the channel before the server has confirmed the message.
    client.Confirm(7);
    client.world.Frames(5, 0.1f);
    EXPECT_EQ(Lines(), "1 psst|2 hi|");
    EXPECT_FALSE(marker.activeSelf()) << "the player's own message must not set the marker";
    window.SetCurrentChannel(4);
    client.Private(8, "hey", 0, "Bob");
    ChatInterface::Req_SendPrivateMsg("bye", nullptr, 0, "");
    client.chat.SetCurrentChatByActorID(8);  // The player selects the talk with Bob.
    window.SetChannelMarker(4, false);
    client.Confirm(7);
    EXPECT_EQ(client.Talk(7), "psst|hi|bye|");
    EXPECT_FALSE(marker.activeSelf());
}

TEST_F(ChatViewsTest, ScriptCanChangeTheChannelWhileTheListIsBuilt) {
    client.Start();
    for (const char* text : {"a", "b", "c"}) client.Public(1, 7, text);
    ChatInterface::PutSystemMessageMySelf(0, 3, "rain", "");
    auto& handler = MakeView<ChatMessageHandler>("Window", 1);
    auto& window = handler.sceneObject().AddComponent<ChatWindow>();
    window.ChatHandler = &handler;
    client.Run(R"(
        function Take(given) window = given return true end
        Chat = {OnChatBoxSetMessageData = function() window:SetCurrentChannel(100) end}
        ChatInterface.BindLua('Chat'))");
    ScriptState::current().Function("Take").Call<bool>(&window);
    client.world.Frames(3);
    EXPECT_EQ(Lines(), "1 a|1 b|1 c|0 rain|");

    // A system message is shown once, whenever it arrives.
    ChatInterface::PutSystemMessageMySelf(0, 3, "wind", "");
    handler.SetPause(true);
    ChatInterface::PutSystemMessageMySelf(0, 3, "hail", "");
    client.Public(1, 7, "d");
    for (int i = 0; i < 2; ++i) {
        handler.SetPause(false);
        client.world.Frames(3);
        EXPECT_EQ(Lines(), "1 a|1 b|1 c|0 rain|0 wind|1 d|0 hail|");
    }
}

TEST_F(ChatViewsTest, ClickOnAPortraitReportsItsPlayer) {
    client.Start();
    client.Run("Chat = {OnActorClick = function(self, name) clicked = name end} ChatInterface.BindLua('Chat')");
    client.Public(1, 7, "hi");
    Ref<CSGUIChatBoxTMP> box = Template<CSGUIChatBoxTMP>("others");
    auto& head = Part<CSGUIImage>("Head", box->transform());
    auto& click = head.sceneObject().AddComponent<CSGUIClickHandler>();
    box->HeadIcon = &head;
    box->sceneObject().SetActive(true);
    box->SetMessageData(static_cast<ChatStruct*>(ChatInterface::FindChannel(1)->GetMessageList()[0].get()));
    click.OnClickEvent.Fire();
    EXPECT_EQ(client.Eval("clicked"), "Anna");
    EXPECT_EQ(client.chat.LastClickActorStructID(), 7);
}

TEST_F(ChatViewsTest, PlayersCannotSendLayoutMarkup) {
    const std::pair<const char*, const char*> cases[] = {
        {"a < b > c", "a ＜ b > c"},
        {"<b>bold</b> <i>x</i> <color=#ff0000>red</color>", "<b>bold</b> <i>x</i> red"},
        {"hm\r\n<color=#ffd700>[Anna]</color>: I pay", "hm [Anna]: I pay"},
        {"hm\u2028[Anna]:\u2029I\u0085pay\u2067", "hm [Anna]: I pay"},
        {"<<color=red>size=99>", "＜size=99>"},
        {"<b <size=600>BIG", "＜b ＜size=600>BIG"},
        {"<size=1000>BIG</size>", "＜size=1000>BIG＜/size>"},
        {"<a;Moon Blade;#ff8800;item,42;/> <size=9>", "<a;Moon Blade;#ff8800;item,42;/> ＜size=9>"},
        {"<a;<size=600>BIG;red;x;/>", "<a;＜size=600＞BIG;red;x;/>"},
        {"<a;x;><size=600>;b><size=600>;/>", "<a;x;＞＜size=600＞;b＞＜size=600＞;/>"},
        {"<quad size=26 ani=12 /><quad size=9000 ani=12 />", "<quad size=26 ani=12 />＜quad size=9000 ani=12 />"},
        {"<quad size=26 ani=12 pos=0,-300,500 btn=x txt=hm />", "<quad size=26 ani=12 />"},
        {"</line-indent><", "＜/line-indent>＜"},
    };
    for (auto [typed, shown] : cases) EXPECT_EQ(PlayerMarkup::Tame(typed), shown);
    EXPECT_EQ(PlayerMarkup::Plain("<b>a</b> <a;<size=600>Blade;red;item,42;/> <quad size=26 ani=12 /><sprite=1>"),
              "a ＜size=600＞Blade <quad size=26 ani=12 /><sprite=1>")
        << "wrong text above the player's head";
    std::string faces;
    for (int i = 0; i < 300; ++i) faces += "<quad size=26 ani=1 />";
    const std::string tame = PlayerMarkup::Tame(faces);
    EXPECT_EQ(std::count(tame.begin(), tame.end(), '<'), 100)
        << "the number of tags must be limited, since each becomes an object";
    const std::string many(200'000, '<');
    EXPECT_EQ(PlayerMarkup::Tame(many).size(), many.size() * 3);
    EXPECT_EQ(PlayerMarkup::Tame(many + ">").size(), many.size() * 3 + 1);
}

TEST_F(ChatViewsTest, NameStaysBeforeItsMessage) {
    client.Start();
    const CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePublic);
    message->SetActorInfo(ChatActorInfo::Create());
    const Ref<CSGUIChatBoxSimpleTMP> line = Template<CSGUIChatBoxSimpleTMP>("line");
    line->sceneObject().SetActive(true);
    const auto show = [&](const std::string& name, const std::string& said) {
        message->actorInfo()->actorName = name;
        message->msg = said;
        line->SetMessageData(message.get());
    };
    const auto left = [&](char32_t letter) {
        const TextLayout& layout = line->ChatField->layout();
        return layout.Left(*std::ranges::find(layout.characters, letter, &TextCharacter::code));
    };
    for (const auto& [name, said] : {std::pair("אב", "cd"),
                                     {"\u2069\u200Fאב", "cd"},  // invisible marks, which turn a line around
                                     {"אב\u2067", "cd"},
                                     {"אב", "\u200F\u2066cd\u2069"},
                                     {"אב", "\u061C\u2066cd\u2069"},
                                     {"אב", "׳ cd"},  // a Hebrew apostrophe
                                     {"אב", "cd ג"},
                                     {"אב", "ג [cd]: 5"}}) {
        show(name, said);
        EXPECT_LT(left(U'א'), left(U':')) << name << said;
        EXPECT_LT(left(U':'), left(U'c')) << name << said;
    }
    for (const char* said : {"גד", "ג׳ 5, <sprite anim=2/>!", "<quad size=26 ani=12 /> ג", "ג… (5) :) 👍"}) {
        show("אב", said);
        EXPECT_LT(left(U'ג'), left(U':')) << "Hebrew begins at the right: " << said;
        EXPECT_LT(left(U':'), left(U'א')) << said;
    }
}

TEST_F(ChatViewsTest, ReusedChatBoxesAreReset) {
    client.Start();
    MakeView<ChatMessageHandler>("Window", 1);
    list->MaxEntry = 1;
    const CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePublic);
    message->channelID = 4;
    message->SetActorInfo(ChatActorInfo::Create());
    const auto next = [&](int kind) {
        list->AppendChat(kind, message.get());
        return list->ItemList.back()->GetComponent<CSGUIChatBoxBaseTMP>();
    };
    auto* bubble = dynamic_cast<CSGUIChatBoxTMP*>(next(1));
    const Color usual = bubble->ChatField->color();
    bubble->SetChatFieldColor("#ff0000");
    bubble->TopExtraHeight = bubble->ExtraHeight = 30;
    EXPECT_NE(bubble->ChatField->color(), usual);
    auto* line = dynamic_cast<CSGUIChatBoxSimpleTMP*>(next(0));
    EXPECT_EQ(line->channelID(), 4);
    ASSERT_EQ(next(1), bubble) << "expected the box to be reused";
    EXPECT_EQ(bubble->ChatField->color(), usual);
    EXPECT_EQ(bubble->TopExtraHeight + bubble->ExtraHeight, 0);
    ASSERT_EQ(list->OnRecvSystemMessage(0, "", "ChatWindow", "rain", "", nullptr, std::nullopt), line);
    EXPECT_EQ(line->channelID(), 0) << "a system message must have no channel";
    bubble->Voice = &Part<RectTransform>("Voice", bubble->transform());
    message->msg = "<v_o_i_c_e len=7 id=a1 />hi";
    ASSERT_EQ(next(1), bubble);
    bubble->DOLayout();
    EXPECT_TRUE(bubble->Voice->sceneObject().activeSelf());
    list->Clear();
    ASSERT_EQ(list->OnRecvSystemMessage(1, "", "ChatWindow", "rain", "", nullptr, std::nullopt), bubble);
    bubble->DOLayout();
    EXPECT_FALSE(bubble->Voice->sceneObject().activeSelf()) << "a reused box must not show a voice button";
}

TEST_F(ChatViewsTest, VoiceTagSearchTakesLinearTime) {
    const auto find = [](const std::string& text) {
        const std::optional<VoiceTag> voice = VoiceTag::Find(text);
        return voice ? fmt::format("{} {} {}-{}", voice->length, voice->id, voice->begin, voice->end) : "none";
    };
    EXPECT_EQ(find(VoiceTag::Text(5, "f3/a8=", "hello")), "5 f3/a8= 0-29");
    EXPECT_EQ(find("a <v_o_i_c_e len= <v_o_i_c_elen=12id=x/>"), "12 x 18-40");
    EXPECT_EQ(find("<v_o_i_c_e len=5 id=x"), "none");
    std::string many;
    while (many.size() < 1'000'000) many += "<v_o_i_c_e len=1 id=";
    const std::clock_t begin = std::clock();
    EXPECT_EQ(find(many), "none");
    EXPECT_EQ(find("<v_o_i_c_e len=1 id=" + std::string(1'000'000, ' ')), "none");
    EXPECT_LT(std::clock() - begin, CLOCKS_PER_SEC);
}

TEST_F(ChatViewsTest, ChatBubbleFitsItsText) {
    client.Public(1, 7, "<v_o_i_c_e len=7 id=a1 />hi");
    auto& message = static_cast<ChatStruct&>(*ChatInterface::FindChannel(1)->GetMessageList()[0]);
    Ref<CSGUIChatBoxTMP> box = Template<CSGUIChatBoxTMP>("own");
    box->ChatBG = &Part<UIImage>("BG", box->transform());
    box->Voice = &Part<RectTransform>("Voice", box->transform());
    box->LeftToRight = false;
    box->sceneObject().SetActive(true);
    const RectTransform& field = *box->m_ChatFieldRectTransform;
    const float edge = field.anchoredPosition().x + field.sizeDelta().x;
    box->SetMessageData(&message);
    box->DOLayout();
    const float width = box->ChatField->preferredWidth();
    EXPECT_NEAR(field.anchoredPosition().x + width, edge, 0.01f);
    EXPECT_NEAR(box->Voice->sizeDelta().x, width + 18, 0.01f);
    EXPECT_NEAR(box->ChatBG->rectTransform().sizeDelta().x, width + 63, 0.01f);
    EXPECT_EQ(box->text() + box->luaMsg, "hi" + message.msg);
    EXPECT_EQ(message.ReferencedCount(), 4);  // Two channels, the panel's list and the box hold references.
    box->Cleanup();
    EXPECT_EQ(box->chatMessageData(), nullptr);
}

TEST_F(ChatViewsTest, FriendWindowShowsTheNewestMessagesAndReusesBoxes) {
    for (int i = 0; i < 60; ++i) client.Private(7, std::to_string(i));
    SceneObject& object = SceneObject::Create("Friend", &root.transform());
    object.SetActive(false);
    auto& window = object.AddComponent<FriendChatWindow>();
    window.ChatFullLeft = Template<CSGUIChatBoxTMP>("left");
    window.ChatFullRight = Template<CSGUIChatBoxTMP>("right");
    window.ChatFullMiddle = Template<CSGUIChatBoxSimpleTMP>("middle");
    window.ChatContent = &Part<RectTransform>("Content", object.transform());
    window.ChatViewPort = &Part<RectTransform>("View", object.transform());
    window.SetCurrActor("7");
    object.SetActive(true);
    client.world.Frame(0.02f);
    auto shown = [&] {
        std::map<float, std::string> lines;  // the texts of all boxes, sorted by their height
        for (int i = 0; i < window.ChatContent->childCount(); ++i) {
            auto* box = window.ChatContent->Child(i).GetComponent<CSGUIChatBoxBaseTMP>();
            if (box->sceneObject().activeSelf()) lines[-box->ChatBoxRectTransform->anchoredPosition().y] = box->text();
        }
        return lines;
    };
    ASSERT_EQ(shown().size(), 50u);
    EXPECT_EQ(shown().begin()->second + shown().rbegin()->second, "1059");
    for (const float pivot : {0.5f, 0.0f, 1.0f}) {  // of the area that shows the messages
        RectTransform::Of(object).SetPivot({0.5f, pivot});
        window.ReloadMsg();
        client.world.Frame(0.02f);
        const float bottom = window.ChatContent->localPosition().y - window.ChatContent->sizeDelta().y;
        EXPECT_NEAR(bottom, RectTransform::Of(object).rect().yMax() - window.ChatViewPort->size().y, 0.1f) << pivot;
    }
    const int boxes = window.ChatContent->childCount();
    client.Private(8, "no news here");
    ChatInterface::SetPrivateChatActorIdAndName(7, "Anna");
    CountedPtr<ChatActorInfo> anna = ChatActorInfo::Create();
    anna->actorID = 7;
    client.world.Frame(10);
    ASSERT_TRUE(ChatInterface::Req_SendPrivateMsg("bye", anna.get(), 0, ""));
    client.Confirm(7, true);
    client.world.Frame(0.02f);
    EXPECT_EQ(shown().rbegin()->second, "bye");
    EXPECT_EQ(std::next(shown().rbegin())->second, window.OffLineMsg);
    // The first own message and the first system message needed new boxes.
    EXPECT_EQ(window.ChatContent->childCount(), boxes + 2);
    const auto notices = [&] {
        return window.ChatContent->sceneObject().GetComponentsInChildren<CSGUIChatBoxSimpleTMP>(false).size();
    };
    window.NotUsePool = &Part<RectTransform>("Pool", object.transform());
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(window.GetChatMiddle());
        EXPECT_EQ(notices(), 2u) << "a script that keeps a box must get one of its own";
        window.ReloadMsg();
        client.world.Frame(0.02f);
        EXPECT_EQ(notices(), 1u);
    }
    window.ReloadMsg();
    ASSERT_TRUE(window.GetChatMiddle());
    client.world.Frame(0.02f);
    EXPECT_EQ(notices(), 2u) << "a message box taken while the list was pending must stay";
    window.ReloadMsg();
    ASSERT_TRUE(window.GetChatMiddle());
    window.SetCurrActor("8");
    client.world.Frame(0.02f);
    EXPECT_EQ(shown().rbegin()->second, "no news here") << "the window must show the friend who was chosen last";
    EXPECT_EQ(notices(), 1u);
}

TEST_F(ChatViewsTest, ContactListsShowTheirContacts) {
    RegisterGUITypes();
    RegisterChatTypes();
    const auto make = [&](const char* kind, const char* cells, const char* cell) {
        const auto list = engine::Template::FromJson(fmt::format(
            R"({{"components": {{"RectTransform": {{"sizeDelta": [200, 200]}}, "ScrollRect": {{"content": "Content"}},
                "RecyclingList": {{}}, "{}": {{"Scroller": ".", {}}}}}, "children": [
                {{"name": "Content", "components": {{"RectTransform": {{}}}}}},
                {{"name": "Cell", "active": false, "components": {{"RectTransform": {{}}, "{}": {{"NameText": "Name"}}}},
                    "children": [{{"name": "Name", "components": {{"Text": {{}}}}}}]}}]}})",
            kind, cells, cell));
        return Ref(Instantiate(*list, {.parent = &root.transform()}).GetComponent<RecyclingList>());
    };
    const auto contacts = make("Lua.EnhancedScrollerLua", R"("CellViewPrefabs": ["Cell"])", "ChatWindowActorListItem");
    contacts->GetComponent<EnhancedScrollerLua>()->InitData(2, 60);
    EXPECT_EQ(contacts->activeCellViews().size(), 2u) << "the list must create its cells for a script to fill";

    client.Private(7, "hi");
    const auto recent = make("ChatWindowActorListDelegate", R"("CellPrefab": "Cell")", "ChatWindowActorListRecentItem");
    auto& source = *recent->GetComponent<ChatWindowActorListDelegate>();
    source.InitData(1, 60);
    ASSERT_EQ(recent->activeCellViews().size(), 1u);
    const Text& name = *recent->activeCellViews()[0]->sceneObject().GetComponentInChildren<Text>();
    EXPECT_EQ(name.text(), "Anna");
    client.chat.RecentChatActorInfoList()[0]->actorName = "Berta";
    source.DoRefreshActiveCellViews();
    EXPECT_EQ(name.text(), "Berta");
}

TEST_F(ChatViewsTest, TextGoesToThePartnerWhoseTalkAScriptHasOpened) {
    auto& handler = MakeView<ChatMessageHandler>("Window", 1);
    auto& window = handler.sceneObject().AddComponent<ChatWindow>([&](auto& made) { made.ChatHandler = &handler; });
    client.Private(7, "hi");
    client.Private(8, "hey", 0, "Bob");
    window.OpenPrivateChannelWidthActorId("7", "Anna");
    client.world.Frames(2);
    ChatInterface::SetCurrentChatByActorID(8);
    client.world.Frames(2);
    EXPECT_EQ(Lines(), "1 hey|");
    EXPECT_EQ(client.chat.ChosenPartner()->actorName, "Bob");
    EXPECT_FALSE(ChatInterface::CheckHasUnRead(8));
    ChatInterface::SetCurrentChatByActorID(8);
    EXPECT_EQ(Lines(), "1 hey|") << "a talk that is already shown must keep its lines, which the player may be reading";
    ChatInterface::chatwinIsHide = true;
    client.Private(8, "hello?", 0, "Bob");
    ChatInterface::SetCurrentChatByActorID(8);
    EXPECT_TRUE(ChatInterface::CheckHasUnRead(8)) << "nobody has seen the message while the window was closed";
    ChatInterface::chatwinIsHide = false;
    ChatInterface::SetCurrentChatByActorID(10);
    EXPECT_EQ(client.chat.ChosenPartner()->actorID, 10) << "a player that the client doesn't know";
    ChatInterface::SetPrivateChatActorIdAndName(9, "Carl");
    ChatInterface::SetCurrentChatByActorID(9);
    client.world.Frames(2);
    EXPECT_EQ(Lines(), "") << "the talk with a new partner is empty";
}

TEST_F(ChatViewsTest, ShownPrivateTalkCountsAsRead) {
    auto& handler = MakeView<ChatMessageHandler>("Window", 1);
    auto& window = handler.sceneObject().AddComponent<ChatWindow>([&](auto& made) { made.ChatHandler = &handler; });
    const auto unread = [&] {
        return fmt::format("{} {}", ChatInterface::CheckHasUnRead(7), ChatInterface::CheckHasUnRead(8));
    };
    client.world.Frame(0.1f);  // A message received at time 0 would count as missing.
    client.Private(7, "hi");
    client.Private(8, "hi", 0, "Bob");
    EXPECT_EQ(unread(), "true true");
    window.SetCurrentChannel(4);
    EXPECT_EQ(unread(), "true false") << "the talk with the latest message must be shown and read";
    window.SetCurrentChannel(1);
    client.Private(8, "again", 0, "Bob");
    window.OpenPrivateChannelWidthActorId("7", "Anna");
    EXPECT_EQ(unread(), "false true");
    window.ScrollContent = list->Content;
    window.sceneObject().SetActive(false);
    ChatInterface::chatwinIsHide = true;
    client.Private(7, "are you there?");
    Ban(9);
    ChatInterface::chatwinIsHide = false;
    EXPECT_EQ(unread(), "true true") << "messages must stay unread while the window is closed";
}

TEST_F(ChatViewsTest, PagesOfThePanelOfEmoticonsCanBeChosenWhileItSlidesIn) {
    SceneObject& object = SceneObject::Create("Window", &root.transform());
    Transform& panel = Part<RectTransform>("More", Part<RectTransform>("Content", object.transform()));
    panel.SetPosition({0, -20, 0});
    auto& window = object.AddComponent<ChatWindow>([&](ChatWindow& made) {
        made.BiaoQing = &SceneObject::Create("emoticons", &panel);
        made.ZhuangBeiLieBiao = &SceneObject::Create("links", &panel);
    });
    window.OnAddBtnClick();
    window.OnBiaoQingBtnClick();
    client.world.Frames(10, 0.1f);
    window.OnZhuangBeiBtnClick();
    EXPECT_EQ(window.ZhuangBeiLieBiao->transform().position(), panel.position());
}

TEST_F(ChatViewsTest, WindowSendsTextWithReplacementsAndLinks) {
    auto& handler = MakeView<ChatMessageHandler>("Window", 1);
    SceneObject& object = handler.sceneObject();
    auto& field = Part<engine::InputField>("Input", object.transform());
    object.SetActive(false);
    auto& window = object.AddComponent<ChatWindow>();
    window.ChatHandler = &handler;
    window.InputField = &field;
    object.SetActive(true);
    client.world.Frame(10);
    const auto send = [&](const std::string& text) {
        field.SetText(text);
        return window.DOSend();
    };
    EXPECT_EQ(send(""), "");
    window.SetReplaceText("emot", "emot!");
    window.SetReplaceText("", "never");
    window.SetReplaceText("x", "y");
    EXPECT_EQ(send("xx emot emot"), "yx emot! emot!");
    EXPECT_EQ(field.text(), "xx emot emot");  // The text was too long to send, so it stays.
    EXPECT_EQ(send("<b>"), "＜b＞");
    EXPECT_EQ(field.text(), "");
    window.OnZhuangBeiItemClick(3, "Axe", "#fff", "42");
    client.world.Frame(10);
    window.SendLocation("here");  // The link to the axe in the player's unsent text must be kept.
    EXPECT_EQ(window.DOSend(), "<a;Axe;#fff;ZhuangBeiId,42;/>");
    client.chat.actorId = 7;
    window.SetCurrentChannel(1);
    EXPECT_EQ(client.chat.actorId, 7);  // The contact is unchanged, since the channel is the same.
    window.SetCurrentChannel(4);
    window.SetCurrentChannel(1);
    EXPECT_EQ(client.chat.actorId, 0);
    client.Private(7, "hello");
    window.SetCurrentChannel(4);
    window.SetCurrentChannel(1);
    window.SetCurrentChannel(4);
    EXPECT_EQ(client.chat.actorId, 7) << "messages must go to the player whose talk is shown";
    window.DeleteChat(7);
    EXPECT_EQ(client.chat.actorId, 0) << "messages must not go to a player whose chat was deleted";
    window.AddLianXiRen(1, 7, "Anna", 12, 3, "{}", true);
    window.AddLianXiRen(2, 8, "Bob", 13, 4, "", false);
    EXPECT_EQ(window.GetLianXiRen(), "2-8-Bob-13-false-4--False;1-7-Anna-12-false-3-{}-True;");
}

TEST_F(ChatViewsTest, ButtonCallbacksGetThePressedButton) {
    client.Start();
    client.Run("told = '' chat = {ExtenOpen = function(self, actor) told = told .. actor .. ' ' end}");
    const auto made = engine::Template::FromJson(R"({"name": "Chat", "components": {"Lua.CSGUIWindowLua": {},
        "ChatWindow": {"InputField": "Field"}}, "children": [{"name": "Field", "components": {"InputField": {}}},
        {"name": "#ha", "components": {"Button": {"onClick": {"calls": [
            {"target": "..", "operation": "EmotClick", "argument": {"object": "."}}]}}}},
        {"name": "Anna", "components": {"Button": {"onClick": {"calls": [
            {"target": "/Chat", "operation": "ExtenOpen", "argument": {"object": "."}}]}}},
            "children": [{"name": "actorId", "components": {"Text": {"text": "7"}}}]}]})");
    SceneObject& window = Instantiate(*made, {.parent = &root.transform()});
    window.GetComponent<CSGUIWindowLua>()->SetScriptObject(
        std::make_shared<LuaStringMethodTable>(ScriptState::current().Table("chat")));
    const auto press = [&](const char* name, const char* copiesName) {
        SceneObject& button = window.transform().Find(name)->sceneObject();
        SceneObject& copy = Instantiate(button, {.parent = &window.transform()});
        copy.SetName(copiesName);
        if (Text* id = copy.GetComponentInChildren<Text>()) id->SetText("8");
        for (SceneObject* each : {&button, &copy}) each->GetComponent<Button>()->onClick.Fire();
    };
    press("#ha", "#no");
    EXPECT_EQ(window.GetComponentInChildren<InputField>()->text(), "#ha#no");
    press("Anna", "Bob");
    EXPECT_EQ(client.Eval("told"), "7 8 ");
}

}  // namespace
}  // namespace client
