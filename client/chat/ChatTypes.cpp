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
#include "client/frame/contracts/VoiceService.h"
#include "engine/lua/ScriptOffers.h"

namespace client {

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
        BindClass<ChatStruct>(
            {}, [](script::ClassBinding& message) { script::AddProperty<&ChatStruct::sender>(message, "actorInfo"); });
    });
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
        BindClass<LianXiRenItem>();
        BindClass<ChatInterface>({}, [](script::ClassBinding& chat) {
            script::AddProperty<&ChatInterface::Instance>(chat, "Instance");
            script::AddProperty<&ChatInterface::LastClickActorStructID>(chat, "LastClickActorStructID");
        });
    });
}

static void RegisterViews() {
    Register<ChatMessageHandler>("ChatMessageHandler");
    Register<ChatSimpleMessageHandler>("ChatSimpleMessageHandler");
    Register<ChatSystemMessageHandler>("ChatSystemMessageHandler");
    Register<CSGUIChatBoxSimpleTMP>("CSGUIChatBoxSimpleTMP");
    Register<CSGUIChatSecurity>("CSGUIChatSecurity");
    Register<ChatSimulateChatQuick>("ChatSimulateChatQuick");
    Register<CSGUIChatBoxTMP>("CSGUIChatBoxTMP");
    Register<ChatWindow>("ChatWindow");
    Register<ChatYuLan>("ChatYuLan");
    Register<CSGUIChatBiaoQing>("CSGUIChatBiaoQing");
    Register<ChatWindowActorInfo>("ChatWindowActorInfo");
    Register<ChatWindowActorListDelegate>("ChatWindowActorListDelegate");
    Register<ChatWindowActorListItem>("ChatWindowActorListItem");
    Register<ChatWindowActorListRecentItem>("ChatWindowActorListRecentItem");
    Register<FriendChatWindow>("FriendChatWindow");
    OfferToScripts<ChatMessageHandler>();
    OfferToScripts<ChatWindow>();
    OfferToScripts<ChatWindowActorInfo>();
    OfferToScripts<ChatWindowActorListDelegate>();
    OfferToScripts<FriendChatWindow>();
    OfferToScripts<CSGUIChatBoxTMP>();
    OfferToScripts([] {
        BindClass<ChatMessageBox>({}, [](script::ClassBinding& box) {
            script::AddProperty<&ChatMessageBox::message>(box, "chatMessageData");
            script::AddProperty<&ChatMessageBox::chatFieldRectTransform>(box, "chatFieldRectTransform");
            script::AddProperty<&ChatMessageBox::icon>(box, "icon");
            script::AddProperty<&ChatMessageBox::VoiceRegex>(box, "VoiceRegex");
        });
    });
}

static void RegisterVoices() {
    Register<GVoiceCompoment>("GVoiceCompoment");
    Register<XunFeiCompoment>("XunFeiCompoment");
    client::VoiceService::Init = &GVoiceCompoment::Init;
    client::VoiceService::IsReady = &GVoiceCompoment::GetApplyState;
}

void RegisterChatTypes() {
    RegisterRecords();
    RegisterService();
    RegisterViews();
    RegisterVoices();
}

}  // namespace client
