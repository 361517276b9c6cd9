// The files of the private talks: userData/<player>/PrivateChat/<partner>/<partner>.
#include "client/chat/service/ChatInterface.h"
#include "client/script/UserLocalSetting.h"
#include "engine/core/Attempt.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {
namespace {

constexpr const char* talksFolder = "PrivateChat";

fs::path TalksOf(int64_t player) {
    return WriteUserDataHelper(std::to_string(player), "", talksFolder).StorePath();
}
fs::path FileOf(int64_t player, int64_t partner) {
    const std::string name = std::to_string(partner);
    return TalksOf(player) / name / name;
}

}  // namespace

void ChatPartners::WriteLocalChat(int64_t targetactorId) {
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    auto* talk = mChatPrivateMessageLookup.Find(targetactorId);
    if (player == 0 || !talk || !(*talk)->isChanged) return;
    Attempt("a private talk", [&] {
        const std::string partner = std::to_string(targetactorId);
        WriteUserDataHelper(std::to_string(player), partner, talksFolder)
            .WriteAllBytes(partner, PrivateChatSerializer::GetBytes((*talk)->messages));
        (*talk)->isChanged = false;
    });
}

void ChatPartners::SavePrivateTalks() {
    for (auto& [partner, talk] : mChatPrivateMessageLookup) WriteLocalChat(partner);
}

void ChatPartners::ClearMChatPrivateMessageLookup() {
    SavePrivateTalks();
    mChatPrivateMessageLookup.Clear();
}

ChatPartners::PrivateTalk& ChatPartners::TalkWith(int64_t partner) {
    if (auto* talk = mChatPrivateMessageLookup.Find(partner)) return **talk;
    auto talk = std::make_unique<PrivateTalk>();
    if (const int64_t player = ChatInterface::Instance()->m_MainPlayerID; player != 0)
        Attempt("a private talk", [&] {
            for (const CountedPtr<ChatStruct>& message : PrivateChatDeSerializer::ReadTalk(FileOf(player, partner)))
                talk->Append(*message, ChatInterface::privateTalkSize());
        });
    talk->isChanged = false;
    return *mChatPrivateMessageLookup.Add(partner, std::move(talk));
}

const RefList<ChatMessageBase>* ChatPartners::OpenTalk(int64_t partner) {
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    const bool isThere = FindTalk(partner) || (player != 0 && fs::exists(FileOf(player, partner)));
    return isThere ? &TalkWith(partner).messages : nullptr;
}

// Returns the partners of all stored talks, the latest first. The contacts know when they last wrote; the others follow
// in the order of their files, whose times say nothing once the folder has been copied to another device.
std::vector<int64_t> ChatPartners::StoredPartners(int64_t actorid) const {
    std::vector<std::tuple<DateTime, fs::file_time_type, int64_t>> partners;
    for (const fs::directory_entry& entry : fs::directory_iterator(TalksOf(actorid))) {
        const std::string name = entry.path().filename().string();
        const std::optional<int64_t> partner = ParseNumber<int64_t>(name);
        std::error_code missing;
        const fs::file_time_type written = fs::last_write_time(entry.path() / name, missing);
        if (!partner || missing) continue;
        const LianXiRenItem* contact = ChatInterface::Instance()->FindContact(*partner);
        partners.emplace_back(contact ? contact->LastChatTime : DateTime(), written, *partner);
    }
    std::ranges::sort(partners, std::greater());
    std::vector<int64_t> ids;
    for (const auto& [lastChat, written, partner] : partners) ids.push_back(partner);
    return ids;
}

// Loads the latest talks. Others are read when they are needed.
void ChatPartners::LoadTalks(int64_t actorid) {
    std::vector<std::pair<DateTime, CountedPtr<ChatActorInfo>>> partners;
    for (const int64_t partner : StoredPartners(actorid)) {
        if (int(partners.size()) >= MaxRecentPrivateChatActor) break;
        auto talk = std::make_unique<PrivateTalk>();
        const ChatStruct* last = nullptr;
        for (const CountedPtr<ChatStruct>& message : PrivateChatDeSerializer::ReadTalk(FileOf(actorid, partner))) {
            if (last && last->msg == message->msg && last->receiveTime == message->receiveTime) continue;
            talk->Append(*message, ChatInterface::privateTalkSize());
            last = message.get();
        }
        talk->isChanged = false;
        if (last) partners.emplace_back(last->receiveTime, PartnerOf(partner, &talk->messages));
        mChatPrivateMessageLookup[partner] = std::move(talk);
    }
    std::reverse(partners.begin(), partners.end());
    std::stable_sort(partners.begin(), partners.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [time, partner] : partners) recent_.Add(*partner);
}

// Returns the partner of a talk, as the sender of the partner's latest message. If there is no talk, or the partner has
// written nothing in it, returns a new record with the contact's data.
CountedPtr<ChatActorInfo> ChatPartners::PartnerOf(int64_t partner, const RefList<ChatMessageBase>* talk) const {
    for (int i = talk ? talk->Count() : 0; i-- > 0;) {
        ChatActorInfo* sender = static_cast<const ChatStruct&>(*(*talk)[i]).actorInfo();
        if (sender->actorID == partner) return sender;
    }
    CountedPtr<ChatActorInfo> silent = ChatActorInfo::Create();
    const LianXiRenItem* contact = ChatInterface::Instance()->FindContact(partner);
    silent->actorID = partner;
    silent->actorName = contact ? contact->Name : "";
    silent->actorlevel = uint16_t(contact ? contact->Level : 0);
    silent->icon = contact ? contact->Icon : 0;
    silent->Job = contact ? contact->Job : 0;
    return silent;
}

}  // namespace client
