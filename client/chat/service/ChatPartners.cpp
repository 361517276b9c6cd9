#include "client/chat/service/ChatPartners.h"

#include "client/chat/service/ChatInterface.h"
#include "client/common/UnixHelper.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/script/UserLocalSetting.h"
#include "engine/core/Time.h"
#include "engine/text/Text.h"

namespace client {

// ---- the current partner

void ChatPartners::SetPrivateChatActorIdAndName(int64_t actorId, const std::string& actorName) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    chat->actorId = actorId;
    chat->actorName = actorName;
}

ChatActorInfo* ChatPartners::FindRecent(int64_t actorID) const {
    for (const CountedPtr<ChatActorInfo>& each : recent_)
        if (each->actorID == actorID) return each.get();
    return nullptr;
}

bool ChatPartners::SetCurrentChatByActorID(int64_t actorID) {
    ChatInterface* chat = ChatInterface::Instance();
    IChatWindow* window = IChatWindow::Instance();
    if (!chat || !window) return false;
    CountedPtr<ChatActorInfo>& target = chat->mCurrentPrivateChatTarget;
    const bool isOpen = target && target->actorID == actorID;
    ChatActorInfo* known = isOpen ? target.get() : chat->FindRecent(actorID);
    // Only the latest partners are known after the login; an older one's level and icon are in the talk.
    target = known ? CountedPtr(known) : chat->PartnerOf(actorID, chat->OpenTalk(actorID));
    // What the player types must go to the shown partner. If he is chosen already, the caller has set his name.
    if (chat->actorId != actorID) SetPrivateChatActorIdAndName(actorID, target->actorName);
    if (target->actorName.empty()) target->actorName = chat->actorName;
    if (!known) chat->recent_.Add(*target);
    // The private channel still shows the former talk. A talk that was open already isn't read again, because the player
    // may have scrolled up in it.
    if (!isOpen && window->CurrentChannel() == ePrivate) window->RereadChannel();
    known ? window->OnRecentChatActorSelected() : window->OnRecentChatActorAdd();
    return true;
}

void ChatPartners::SetCurrentChatExternal(int64_t actorID, uint16_t actorlevel, int icon,
                                          const std::vector<uint8_t>& vipinfo, const std::string& actorName,
                                          int serverID, bool online) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !IChatWindow::Instance()) return;
    if (!chat->FindRecent(actorID)) {
        CountedPtr<ChatActorInfo> partner = ChatActorInfo::Create();
        partner->actorID = actorID;
        partner->actorlevel = actorlevel;
        partner->icon = icon;
        *partner->vipinfo = vipinfo;
        partner->actorName = actorName;
        partner->serverID = serverID;
        partner->online = online;
        chat->recent_.Add(*partner);
    }
    SetCurrentChatByActorID(actorID);
}

void ChatPartners::ClearCurrentPrivate() {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    SetPrivateChatActorIdAndName(0, "");
    chat->mCurrentPrivateChatTarget = nullptr;
}

void ChatPartners::SetOnlineFlag(int64_t actorID, bool flag) {
    ChatInterface* chat = ChatInterface::Instance();
    ChatActorInfo* partner = chat ? chat->FindRecent(actorID) : nullptr;
    if (!partner) return;
    partner->online = flag;
    if (IChatWindow* window = IChatWindow::Instance()) window->OnRecentChatActorRefresh();
}

void ChatPartners::RememberPartner(ChatActorInfo& sender) {
    sender.newPrivateChat_timeStamp = Time::unscaledTime();
    sender.totalPrivateChat_Count = 1;
    for (int i = 0; i < recent_.Count(); ++i) {
        if (recent_[i]->actorID != sender.actorID) continue;
        sender.totalPrivateChat_Count += recent_[i]->totalPrivateChat_Count;
        sender.online = sender.online || recent_[i]->online;
        if (mCurrentPrivateChatTarget == recent_[i]) mCurrentPrivateChatTarget = &sender;
        return recent_.Set(i, &sender);
    }
    CheckRecentPrivateChatListSize();
    recent_.Add(sender);
}

void ChatPartners::RemovePartner(int64_t partner) {
    if (const ChatActorInfo* recent = FindRecent(partner)) recent_.Remove(*recent);
    const bool isShown = mCurrentPrivateChatTarget && mCurrentPrivateChatTarget->actorID == partner;
    if (isShown || actorId == partner) ClearCurrentPrivate();
}

// Removes the oldest partner's talk from memory after writing it to its file, unless the player has it open.
void ChatPartners::CheckRecentPrivateChatListSize() {
    if (recent_.Count() <= MaxRecentPrivateChatActor) return;
    for (int i = 0; i < recent_.Count(); ++i) {
        if (recent_[i] == mCurrentPrivateChatTarget) continue;
        const int64_t oldest = recent_[i]->actorID;
        recent_.RemoveAt(i);
        WriteLocalChat(oldest);
        return void(mChatPrivateMessageLookup.Remove(oldest));
    }
}

void ChatPartners::ForgetPartner() {
    actorId = 0;
    actorName.clear();
    mCurrentPrivateChatTarget = nullptr;
    _isShieldPrivateChat.reset();
}

CountedPtr<ChatActorInfo> ChatPartners::ChosenPartner() const {
    if (!mCurrentPrivateChatTarget || actorId == 0) return nullptr;
    if (mCurrentPrivateChatTarget->actorID == actorId) return mCurrentPrivateChatTarget;
    // Scripts have chosen another partner than the one whose talk is open.
    CountedPtr<ChatActorInfo> chosen = ChatActorInfo::Create();
    chosen->actorID = actorId;
    chosen->actorName = actorName;
    return chosen;
}

// ---- messages

void ChatPartners::PrivateTalk::Append(ChatMessageBase& message, int most) {
    CountedPtr<ChatMessageBase> keep(&message);
    if (messages.Count() > 0 && messages.Count() >= most) messages.RemoveAt(0);
    messages.Add(message);
    isChanged = true;
}

const RefList<ChatMessageBase>* ChatPartners::FindTalk(int64_t partner) const {
    const auto* talk = mChatPrivateMessageLookup.Find(partner);
    return talk ? &(*talk)->messages : nullptr;
}

// A private message belongs only to its own talk, whether the partner or the player has written it.
bool ChatPartners::BelongsToOpenTalk(const ChatStruct& message, int channel) const {
    if (message.channelID != ePrivate || channel != ePrivate) return true;
    const ChatActorInfo* target = CurrentPrivateChatTarget();
    const RefList<ChatMessageBase>* talk = target ? FindTalk(target->actorID) : nullptr;
    return talk && talk->Contains(message);
}

void ChatPartners::EmptyTalk(int64_t partner) {
    if (!OpenTalk(partner)) return;
    PrivateTalk& talk = TalkWith(partner);
    talk.messages.Clear();
    talk.isChanged = true;
}

void ChatPartners::ChooseShownPartner() {
    if (!mCurrentPrivateChatTarget)
        for (const CountedPtr<ChatActorInfo>& partner : recent_)
            if (partner->newPrivateChat_timeStamp > 0) mCurrentPrivateChatTarget = partner;
    if (mCurrentPrivateChatTarget && actorId == 0)
        SetPrivateChatActorIdAndName(mCurrentPrivateChatTarget->actorID, mCurrentPrivateChatTarget->actorName);
}

const RefList<ChatMessageBase>* ChatPartners::GetPrivateChatMessageList() {
    ChooseShownPartner();
    return mCurrentPrivateChatTarget ? OpenTalk(mCurrentPrivateChatTarget->actorID) : nullptr;
}

std::optional<ChatPartners::Messages> ChatPartners::GetPriveateChatMessageList(int64_t actorID, int num) {
    const RefList<ChatMessageBase>* talk = OpenTalk(actorID);
    if (!talk) return std::nullopt;
    Messages newest;
    for (int i = talk->Count(); i-- > 0 && int(newest.size()) < num;) newest.push_back((*talk)[i]);
    return newest;
}

double ChatPartners::GetLastChatTime(int64_t actorId, int mode) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return -1;
    std::optional<DateTime> last;
    if (mode != 2) {
        if (const LianXiRenItem* contact = chat->FindContact(actorId)) last = contact->LastChatTime;
    } else if (const RefList<ChatMessageBase>* talk = chat->OpenTalk(actorId)) {
        for (const CountedPtr<ChatMessageBase>& message : *talk)
            last = std::max(last.value_or(DateTime()), static_cast<const ChatStruct&>(*message).receiveTime);
    }
    return last ? double(Helpers::UnixHelper::ToUnixTimeSec(*last)) : -1;
}

// ---- the setting to refuse private messages

bool ChatPartners::GetShieldPrivateChat() const {
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    if (player == 0) return false;
    const std::optional<std::string> setting = UserLocalSetting(std::to_string(player)).Get("ShieldPrivateChat");
    return setting && ParseBool(*setting).value_or(false);
}

void ChatPartners::SetShieldPrivateChat(bool isShieldPrivateChat) {
    _isShieldPrivateChat = isShieldPrivateChat;
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    if (player == 0) return;
    UserLocalSetting settings(std::to_string(player));
    settings.Set("ShieldPrivateChat", isShieldPrivateChat ? "True" : "False");
    settings.SaveChange();
}

bool ChatPartners::RefusesPrivateChat() {
    if (!_isShieldPrivateChat) _isShieldPrivateChat = GetShieldPrivateChat();
    return *_isShieldPrivateChat;
}

}  // namespace client
