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

// Returns the partners of all stored talks, with the time at which the talk's file was written. The latest is the first.
std::vector<std::pair<DateTime, int64_t>> StoredPartners(int64_t player) {
    std::vector<std::pair<DateTime, int64_t>> partners;
    for (const fs::directory_entry& entry : fs::directory_iterator(TalksOf(player))) {
        const std::string name = entry.path().filename().string();
        const std::optional<int64_t> partner = ParseNumber<int64_t>(name);
        std::error_code missing;
        const fs::file_time_type written = fs::last_write_time(entry.path() / name, missing);
        if (!partner || missing) continue;
        const auto age = fs::file_time_type::clock::now() - written;
        partners.emplace_back(DateTime::Now() - std::chrono::duration_cast<DateTime::Ticks>(age), *partner);
    }
    std::ranges::sort(partners, std::greater());
    return partners;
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

// Loads the latest talks. Others are read when they are needed. A file is never older than its last message, but it may
// be much newer, since a restored folder can have new times. So files are read until all others are older than the talks
// that were found. Messages keep the local time of their time zone, in which the device may no longer be.
void ChatPartners::LoadTalks(int64_t actorid) {
    constexpr std::chrono::hours betweenZones(26);              // the largest difference
    std::multimap<DateTime, CountedPtr<ChatActorInfo>> latest;  // by the time of the talk's last message
    for (const auto& [written, partner] : StoredPartners(actorid)) {
        const bool isFull = int(latest.size()) >= MaxRecentPrivateChatActor;
        if (isFull && (latest.empty() || written + betweenZones < latest.begin()->first)) break;
        auto talk = std::make_unique<PrivateTalk>();
        const ChatStruct* last = nullptr;
        for (const CountedPtr<ChatStruct>& message : PrivateChatDeSerializer::ReadTalk(FileOf(actorid, partner))) {
            if (last && last->msg == message->msg && last->receiveTime == message->receiveTime) continue;
            talk->Append(*message, ChatInterface::privateTalkSize());
            last = message.get();
        }
        talk->isChanged = false;
        // Of two talks that ended in the same second, the one with the newer file counts as the later one.
        if (last)
            latest.emplace_hint(latest.lower_bound(last->receiveTime), last->receiveTime,
                                PartnerOf(partner, &talk->messages));
        mChatPrivateMessageLookup[partner] = std::move(talk);
        if (int(latest.size()) <= MaxRecentPrivateChatActor) continue;
        mChatPrivateMessageLookup.Remove(latest.begin()->second->actorID);
        latest.erase(latest.begin());
    }
    for (auto& [time, partner] : latest) recent_.Add(*partner);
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
