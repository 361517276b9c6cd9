#include "client/chat/ChatTypes.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"
#include "client/chat/ui/CSGUIChatBoxTMP.h"
#include "client/chat/ui/ChatActorViews.h"
#include "client/chat/ui/ChatMessageHandler.h"
#include "client/chat/ui/ChatSimulateChatQuick.h"
#include "client/chat/ui/ChatSystemMessageHandler.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/ChatYuLan.h"
#include "client/chat/ui/FriendChatWindow.h"
#include "client/chat/voice/GVoiceCompoment.h"
#include "client/chat/voice/XunFeiCompoment.h"
#include "client/gui/lists/CSGUIChatBoxList.h"
#include "engine/core/Errors.h"
#include "engine/lua/ScriptProperties.h"
#include "engine/lua/ScriptState.h"
#include "engine/text/Format.h"

namespace client {

static void SetReceiveTime(ChatStruct& message, const std::string& text) {
    const std::optional<DateTime> time = DateTime::Parse(text);
    if (!time) throw FormatError(fmt::format("\"{}\" is no time", text));
    message.receiveTime = *time;
}

static void RegisterRecords() {
    Register<ChatJsonData>("ChatJsonData");
    Register<SystemMessageJsonData>("SystemMessageJsonData");
    Register<ChatActorInfo>("ChatActorInfo")
        .Property<&ChatActorInfo::json, &ChatActorInfo::SetJson>("json")
        .Property<&ChatActorInfo::jsonData>("jsonData")
        .Property<&ChatActorInfo::vipList, &ChatActorInfo::SetVipList>("vipinfo");
    Register<ChatMessageBase>("ChatMessageBase");
    Register<ChatStruct>("ChatStruct").Property<&ChatStruct::receiveTimeText>("receiveTime");
    Register<SystemMessage>("SystemMessage")
        .Property<&SystemMessage::jsonString, &SystemMessage::SetJsonString>("jsonString")
        .Property<&SystemMessage::jsonData>("jsonData");
    Register<NoticeType>("NoticeType");
    Register<ButtomChatPannelSetting>("ButtomChatPannelSetting");
    Register<Ponticello>("Ponticello");
    Register<ZongShiImageModel>("ZongShiImageModel");
    Register<ChatLengthLimit>("ChatLengthLimit");
    Register<VisiableChatChannel>("VisiableChatChannel");
    OfferToScripts([] {
        BindEnum<eChatChannel>("eChatChannel");
        BindClass<ChatActorInfo>();
        BindClass<SystemMessage>();
        BindClass<VisiableChatChannel>({}, [](script::ClassBinding& channel) {
            script::AddProperty<&VisiableChatChannel::jsonList>(channel, "jsonList");
        });
        BindClass<ChatStruct>({}, [](script::ClassBinding& message) {
            script::AddProperty<&ChatStruct::sender, &ChatStruct::SetActorInfo>(message, "actorInfo");
            script::AddProperty<&ChatStruct::receiveTimeText, &SetReceiveTime>(message, "receiveTime");
        });
    });
}

// Lets scripts replace the messages that wait for the bottom panel by a plain table.
static void ReplaceWaitingMessages(lua_State* state, const script::BoundField&, void*) {
    const auto messages = script::Get<std::vector<BottomTmpMessage>>(state, -1);
    ChatReceiving::BottomTmpMessageList.assign(messages.begin(), messages.end());
}

static void RegisterService() {
    Register<LianXiRenItem>("LianXiRenItem");
    Register<BottomTmpMessage>("BottomTmpMessage");
    Register<ChatSending>("ChatSending")
        .Defaults("Req_SendPublicMsg", false, 0, "")
        .Defaults("Req_SendPrivateMsg", nullptr, 0, "");
    Register<ChatPartners>("ChatPartners").Defaults("GetPriveateChatMessageList", std::numeric_limits<int>::max());
    Register<ChatVoiceControl>("ChatVoiceControl").Defaults("StartVoiceHand", nullptr);
    Register<ChatInterface>("ChatInterface");
    OfferToScripts([] {
        BindClass<LianXiRenItem>({}, [](script::ClassBinding& contact) {
            script::AddProperty<&LianXiRenItem::lastChatTimeText>(contact, "LastChatTime");
        });
        BindClass<BottomTmpMessage>();
        BindClass<ChatInterface>({}, [](script::ClassBinding& chat) {
            script::AddProperty<&ChatInterface::Instance>(chat, "Instance");
            script::AddProperty<&ChatInterface::LastClickActorStructID>(chat, "LastClickActorStructID");
            chat.fields.push_back(
                {"BottomTmpMessageList", "", true, &chat.type, 0, nullptr, ReplaceWaitingMessages, nullptr});
        });
    });
}

// Lets scripts pass the values of a format string as a list: "{0} boxes", {12}.
static void DebugLogWithValues(const std::string& format, const std::vector<Variant>& values) {
    std::vector<std::string> texts;
    for (const Variant& each : values) texts.push_back(each.ToText());
    const std::vector<FormatArgument> filled(texts.begin(), texts.end());
    CSGUIChatBoxList::DebugLog(FormatText(format, std::span<const FormatArgument>(filled)));
}

static void RegisterViews() {
    Register<ChatMessageBox>("ChatMessageBox");
    Register<ChatMessageHandler>("ChatMessageHandler");
    Register<ChatSimpleMessageHandler>("ChatSimpleMessageHandler");
    Register<ChatSystemMessageHandler>("ChatSystemMessageHandler");
    Register<CSGUIChatBoxSimpleTMP>("CSGUIChatBoxSimpleTMP");
    Register<CSGUIChatSecurity>("CSGUIChatSecurity");
    Register<ChatSimulateChatQuick>("ChatSimulateChatQuick");
    Register<CSGUIChatBoxTMP>("CSGUIChatBoxTMP")
        .Ignored("Respawned", "m_ChatData", "_sourceImageAlignY", "ChatFixedHeight");
    Register<ChatWindow>("ChatWindow");
    Register<ChatYuLan>("ChatYuLan");
    Register<CSGUIChatBiaoQing>("CSGUIChatBiaoQing");
    Register<ChatWindowActorInfo>("ChatWindowActorInfo");
    Register<ChatWindowActorListDelegate>("ChatWindowActorListDelegate");
    Register<ChatWindowActorListItem>("ChatWindowActorListItem");
    Register<ChatWindowActorListRecentItem>("ChatWindowActorListRecentItem");
    Register<FriendChatWindow>("FriendChatWindow").Ignored("RightX");
    OfferToScripts([] {
        BindClass<ChatMessageBox>({}, [](script::ClassBinding& box) {
            script::AddProperty<&ChatMessageBox::message>(box, "chatMessageData");
            script::AddProperty<&ChatMessageBox::chatFieldRectTransform>(box, "chatFieldRectTransform");
            script::AddProperty<&ChatMessageBox::icon>(box, "icon");
            script::AddProperty<&ChatMessageBox::VoiceRegex>(box, "VoiceRegex");
        });
        // the name by which scripts know the class
        ScriptState::current().Set("CSGUIChatBoxBaseTMP", ScriptState::current().Table("ChatMessageBox"));
        BindClass<CSGUIChatBoxList>({}, [](script::ClassBinding& list) {
            script::AddMember<CSGUIChatBoxList>(list, "onChatMessageWillDisplay",
                                                &CSGUIChatBoxList::onChatMessageWillDisplay);
            script::AddMember<CSGUIChatBoxList>(list, "DebugLog", &DebugLogWithValues);
        });
    });
    OfferToScripts<ChatMessageHandler>();
    OfferToScripts<ChatWindow>();
    OfferToScripts<ChatWindowActorInfo>();
    OfferToScripts<ChatWindowActorListDelegate>();
    OfferToScripts<FriendChatWindow>();
    OfferToScripts<CSGUIChatBoxTMP>();
}

static void RegisterVoices() {
    Register<GVoiceCompoment>("GVoiceCompoment");
    Register<XunFeiCompoment>("XunFeiCompoment");
}

void RegisterChatTypes() {
    RegisterRecords();
    RegisterService();
    RegisterViews();
    RegisterVoices();
}

}  // namespace client
