#include "client/chat/service/ChatContacts.h"

#include "client/chat/service/ChatInterface.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/script/UserLocalSetting.h"
#include "engine/text/Text.h"

namespace client {
namespace {

constexpr const char* contactsFile = "LianXiRen";  // name of both the folder and the file

std::string Join(std::span<const std::string> parts) {
    return fmt::format("{}", fmt::join(parts, "-"));
}

// Returns whether the parts from index `at` on can be level, time, unread flag and icon. This finds the end of the
// name, which may contain a "-". The time is only checked if `withTime` is set.
bool FitsAt(std::span<const std::string> parts, size_t at, bool withTime) {
    return ParseNumber<int>(parts[at]) && (!withTime || DateTime::Parse(parts[at + 1])) && ParseBool(parts[at + 2]) &&
           ParseNumber<int>(parts[at + 3]);
}

}  // namespace

std::optional<LianXiRenItem> LianXiRenItem::Parse(std::string_view record) {
    const std::vector<std::string> parts = Split(record, '-');
    const std::span<const std::string> all(parts);
    if (parts.size() < 8) return std::nullopt;
    const auto job = ParseNumber<int>(parts[0]);
    const auto id = ParseNumber<int64_t>(parts[1]);
    if (!job || *job < 0 || *job > 255 || !id) return std::nullopt;
    for (bool withTime : {true, false})
        for (size_t at = 3; at + 5 <= parts.size(); ++at) {
            if (!FitsAt(all, at, withTime)) continue;
            LianXiRenItem item{.Job = uint8_t(*job), .ActorId = *id, .Name = Join(all.subspan(2, at - 2))};
            item.Level = *ParseNumber<int>(parts[at]);
            item.LastChatTime = DateTime::Parse(parts[at + 1]).value_or(DateTime());
            item.HasUnReadMsg = *ParseBool(parts[at + 2]);
            item.Icon = *ParseNumber<int>(parts[at + 3]);
            std::span<const std::string> rest = all.subspan(at + 4);
            if (std::optional<bool> forced; rest.size() > 1 && (forced = ParseBool(rest.back()))) {
                item.InForseShow = *forced;
                rest = rest.first(rest.size() - 1);
            }
            item.ExtendJson = Join(rest);
            return item;
        }
    return std::nullopt;
}

LianXiRenItem* ChatContacts::FindContact(int64_t actorID) const {
    const auto* found = mLianXiRenList.Find(actorID);
    return found ? found->get() : nullptr;
}

void ChatContacts::LoadContacts(int64_t actorid) {
    mLianXiRenList.Clear();
    WriteUserDataHelper folder(std::to_string(actorid), "", contactsFile);
    const std::optional<Bytes> bytes = folder.ReadAllBytes(contactsFile);
    if (!bytes) return;
    int damaged = 0;
    for (const std::string& record : Split(AsText(*bytes), ';')) {
        if (Trim(record).empty()) continue;
        if (std::optional<LianXiRenItem> item = LianXiRenItem::Parse(record))
            mLianXiRenList[item->ActorId] = std::make_shared<LianXiRenItem>(std::move(*item));
        else
            ++damaged;
    }
    if (damaged == 0) return;
    LogWarning("{} contacts of {} can't be read; their file was copied aside", damaged, actorid);
    folder.WriteAllBytes(std::string(contactsFile) + ".damaged", *bytes);
}

void ChatContacts::CleanOldestLianXiRen(int64_t aid) {
    if (mLianXiRenList.size() < most || mLianXiRenList.Contains(aid)) return;
    int64_t oldest = 0;
    DateTime earliest = DateTime::Now();
    for (auto& [id, contact] : mLianXiRenList)
        if (contact->LastChatTime < earliest) {
            earliest = contact->LastChatTime;
            oldest = id;
        }
    mLianXiRenList.Remove(oldest);
}

void ChatContacts::AddNewReceiver(const ChatStruct* info) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !info || !info->actorInfo() || Trim(info->msg).empty()) return;
    const CountedPtr<ChatActorInfo> sender(info->actorInfo());
    const int64_t id = sender->actorID;
    chat->CleanOldestLianXiRen(id);
    const auto contact = std::make_shared<LianXiRenItem>(LianXiRenItem{.Job = uint8_t(sender->Job),
                                                                       .ActorId = id,
                                                                       .Name = sender->actorName,
                                                                       .Level = sender->actorlevel,
                                                                       .Icon = sender->icon,
                                                                       .ExtendJson = sender->json(),
                                                                       .LastChatTime = DateTime::Now(),
                                                                       .InForseShow = true});
    chat->mLianXiRenList[id] = contact;
    if (IChatWindow* window = IChatWindow::Instance()) window->LianXiRenAddRedPoint(id);
    const bool isOpen = !ChatInterface::chatwinIsHide || !ChatInterface::friendChatIsHide;
    if (id == chat->actorId && isOpen) return;
    contact->HasUnReadMsg = true;
    chat->ShowUnread(*contact);
}

bool ChatContacts::CheckHasUnRead(int64_t actorID) {
    const ChatInterface* chat = ChatInterface::Instance();
    const LianXiRenItem* contact = chat ? chat->FindContact(actorID) : nullptr;
    return contact && contact->HasUnReadMsg;
}

void ChatContacts::RefreshTongZhi() {
    for (auto& [id, contact] : mLianXiRenList)
        if (contact->HasUnReadMsg) return ChatInterface::ShowUnread(*contact);
    ChatEvents::_HideXiapXiTongZhi2();
}

}  // namespace client
