// The private chat partners in the chat window.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/ChatWindow.h"
#include "client/chat/ui/Labels.h"
#include "engine/text/Text.h"

namespace client {

// ---- the panel

void ChatWindow::ShowContacts(bool shown) {
    ShowObject(PannelLianXiRen.get(), shown);
    ShowObject(PanelChannel.get(), !shown);
    ShowObject(BtnClose.get(), !shown);
}

void ChatWindow::OnbtnLianxiRenClick() {
    ShowContacts(!PannelLianXiRen || !PannelLianXiRen->activeSelf());
}

std::vector<Transform*> ChatWindow::Entries() const {
    std::vector<Transform*> entries;
    if (!LianXiRenGirdLayout) return entries;
    const Transform& grid = LianXiRenGirdLayout->transform();
    for (int i = 0; i < grid.childCount(); ++i) entries.push_back(&grid.Child(i));
    return entries;
}

void ChatWindow::SetCurrentLianXiRenItem(const std::string& actorId) {
    for (const Transform* entry : Entries()) ShowChild(*entry, "curr", ReadLabel(*entry, "actorId") == actorId);
}

// ---- the current partner

void ChatWindow::ReadShownTalk() {
    ChatInterface& chat = *ChatInterface::Instance();
    chat.ChooseShownPartner();
    if (chat.actorId == 0) return;
    if (LianXiRenItem* contact = chat.FindContact(chat.actorId)) contact->HasUnReadMsg = false;
    chat.RefreshTongZhi();
}

void ChatWindow::_SetCurrentPrivateActor(int64_t actorId, const std::string& actorName) {
    // The partner is chosen before the channel is opened; otherwise, the talk with whoever wrote last would be marked
    // as read.
    ChatInterface::SetPrivateChatActorIdAndName(actorId, actorName);
    SetCurrentChannelMain(ePrivate, true);
    ChatInterface::SetCurrentChatByActorID(actorId);
    SetCurrentLianXiRenItem(std::to_string(actorId));
}

void ChatWindow::OpenPrivateChannelWidthActorId(const std::string& actorid, const std::string& actorName) {
    const std::optional<int64_t> id = ParseNumber<int64_t>(actorid);
    if (!id) throw BadArgument(fmt::format("\"{}\" is no actor id", actorid));
    _SetCurrentPrivateActor(*id, actorName);
}

void ChatWindow::ShowPartner() {
    if (CurrentChannel() != ePrivate)
        CurrentChannelVirtualClick(ePrivate);
    else if (!ChatInterface::chatwinIsHide)  // in a closed window, nobody has seen the messages
        ReadShownTalk();
    const ChatInterface* chat = ChatInterface::Instance();
    const ChatActorInfo* partner = chat ? chat->CurrentPrivateChatTarget() : nullptr;
    if (partner) WriteLabel(TitleNameText.get(), ChatText::MakeChatString(partner->actorName));
}

// ---- entries of the contact list

void ChatWindow::_OnLianXiRenItemClick(Transform& entry) {
    const std::optional<int64_t> actor = ParseNumber<int64_t>(ReadLabel(entry, "actorId"));
    const std::string name = ReadLabel(entry, "Nor/Name");
    ShowChild(entry, "redpoint", false);
    if (!Instance()) Provide(this);
    if (actor) _SetCurrentPrivateActor(*actor, name);
    if (ChatHandler) ChatHandler->SetPause(false);
}

void ChatWindow::OnLianXiRenItemClick(SceneObject* entry) {
    if (!entry) return;
    _OnLianXiRenItemClick(entry->transform());
    if (const ChatInterface* chat = ChatInterface::Instance())
        for (auto& [id, contact] : chat->mLianXiRenList)
            if (contact->HasUnReadMsg) return ChatInterface::ShowUnread(*contact);
}

void ChatWindow::SetFirstLianXiRenItem() {
    ChatInterface* chat = ChatInterface::Instance();
    const std::vector<Transform*> entries = Entries();
    if (!chat) return;
    if (entries.empty()) {
        chat->actorId = 0;
    } else if (chat->actorId != 0) {
        SetCurrentLianXiRenItem(std::to_string(chat->actorId));
        if (ChatHandler) ChatHandler->SetPause(false);
    } else {
        _OnLianXiRenItemClick(*entries[0]);
    }
}

void ChatWindow::LianXiRenAddRedPoint(int64_t actorId) {
    const ChatInterface* chat = ChatInterface::Instance();
    if (!chat || actorId == chat->actorId) return;
    if (LianXiRenItem* contact = chat->FindContact(actorId)) contact->HasUnReadMsg = true;
    for (const Transform* entry : Entries())
        if (ReadLabel(*entry, "actorId") == std::to_string(actorId)) ShowChild(*entry, "redpoint", true);
}

// ---- the list of contacts

void ChatWindow::ClearAllLianXiRen() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    chat->ClearRecentChatActors();
    ChatInterface::ClearCurrentPrivate();
    chat->mLianXiRenList.Clear();
    SetCurrentChannelMain(ePrivate, true);
    if (ChatHandler) ChatHandler->SetPause(false);
}

void ChatWindow::AddLianXiRen(uint8_t job, int64_t actorId, const std::string& name, int level, int icon,
                              const std::string& extendJson, bool inForseShow) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    chat->CleanOldestLianXiRen(actorId);
    const LianXiRenItem* known = chat->FindContact(actorId);
    const bool isForced = inForseShow || (known && known->InForseShow);
    chat->mLianXiRenList[actorId] = std::make_shared<LianXiRenItem>(
        LianXiRenItem{job, actorId, name, level, icon, extendJson, DateTime::Now(), false, isForced});
    chat->RefreshTongZhi();
}

void ChatWindow::SetLianXiRenInForseShow(int64_t actorId, bool inForseShow) {
    const ChatInterface* chat = ChatInterface::Instance();
    if (LianXiRenItem* contact = chat ? chat->FindContact(actorId) : nullptr) contact->InForseShow = inForseShow;
}

std::string ChatWindow::GetLianXiRen() const {
    std::vector<std::shared_ptr<LianXiRenItem>> contacts;
    if (const ChatInterface* chat = ChatInterface::Instance())
        for (auto& [id, contact] : chat->mLianXiRenList) contacts.push_back(contact);
    std::stable_sort(contacts.begin(), contacts.end(),
                     [](auto& a, auto& b) { return a->LastChatTime > b->LastChatTime; });
    std::string text;
    for (const auto& each : contacts)
        text += fmt::format("{}-{}-{}-{}-{}-{}-{}-{};", each->Job, each->ActorId, each->Name, each->Level,
                            each->HasUnReadMsg, each->Icon, each->ExtendJson, each->InForseShow ? "True" : "False");
    return text;
}

void ChatWindow::DeleteChat(int64_t actorId) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    chat->mLianXiRenList.Remove(actorId);
    chat->RemovePartner(actorId);
    if (ChatInterface::LastChannel == ePrivate)
        SetCurrentChannelMain(ePrivate, true);
    else
        ChatInterface::ClearCurrentPrivate();
}

// ---- passing a clicked player to the scripts, which offer actions

void ChatWindow::ExtenOpen(SceneObject* entry) {
    if (!entry) return;
    const std::optional<int64_t> actor = ParseNumber<int64_t>(ReadLabel(entry->transform(), "actorId"));
    if (actor) CallScript("ExtenOpen", *actor, entry->transform().position());
}
void ChatWindow::ExtenOpen2(int64_t actorId, const std::string&, int, uint16_t) {
    CallScript("ExtenOpen2", actorId, transform().position());
}
void ChatWindow::ExtenOpen3(int64_t actorId, const Vec3& position, int serverID) {
    CallScript("ExtenOpen3", actorId, position, serverID);
}

}  // namespace client
