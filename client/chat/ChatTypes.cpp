#include "client/chat/ChatTypes.h"

#include "client/chat/service/ChatConfiguration.h"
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
    Register<BiaoQingAnimArgs>("BiaoQingAnimArgs");
    Register<ChatLengthLimit>("ChatLengthLimit");
    Register<VisiableChatChannel>("VisiableChatChannel");
    OfferToScripts([] {
        BindEnum<eChatChannel>("eChatChannel");
        BindClass<ChatActorInfo>();
        BindClass<SystemMessage>();
        BindClass<VisiableChatChannel>();
        BindClass<ChatStruct>(
            {}, [](script::ClassBinding& message) { script::AddProperty<&ChatStruct::sender>(message, "actorInfo"); });
    });
}

void RegisterChatTypes() {
    RegisterRecords();
}

}  // namespace client
