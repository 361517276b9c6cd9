// The chat: heroes talk to all players, to those nearby or to a single one; villagers talk by themselves and when
// asked.
#include "client/common/UnixHelper.h"
#include "engine/files/Checksum.h"
#include "engine/math/Quat.h"
#include "engine/text/Text.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

enum : uint8_t {
    PublicMessage = 1,
    NoticeMessage = 2,
    PrivateMessage = 3,
    PrivateResult = 7,
    Ban = 13,
    ContactsRemoved = 14
};
enum Channel : uint8_t { toWorld = 1, toNeighbours = 6, all = 100 };

constexpr size_t maxText = 600, maxKept = 8;

uint32_t Now() {
    return client::Helpers::UnixHelper::UnixShortTimestamp();
}

// Returns the local time in seconds since 2010, as clients show it. They don't convert it to another time zone.
int32_t WallClock() {
    return int32_t(
        std::chrono::duration_cast<std::chrono::seconds>(DateTime::Now() - DateTime::Of(2010, 1, 1)).count());
}

void WriteSender(Fields& fields, const Being& being) {
    const Nature& nature = being.nature;
    fields << being.person() << int32_t(0) << nature.name << uint16_t(nature.level) << uint8_t(1)
           << int32_t(nature.body) << int64_t(0) << uint8_t(0) << uint8_t(0)
           << fmt::format(R"({{"sendTime":{}}})", Now());
}

std::string PublicFields(const Being& from, uint8_t channel, bool isBroadcast, const std::string& text) {
    Fields fields;
    fields << uint16_t(0) << channel << uint8_t(isBroadcast);
    WriteSender(fields, from);
    fields << text;
    return fields;
}

Message PrivateTo(const Being& from, const std::string& text, int32_t sent = 0) {
    Fields fields;
    WriteSender(fields, from);
    fields << text << sent;
    return {talks, PrivateMessage, fields};
}

}  // namespace

int GameWorld::PersonalId(const std::string& name) {
    return 100'000 + int(Crc32(AsBytes(name)) % 1'000'000'000);
}

// ---- what heroes say

void GameWorld::HeroSpeaks(Guest& guest, const GameServer::Message& message) {
    Reader in(message);
    if (message.msgId == PublicMessage) {
        const auto channel = in.Read<uint8_t>();
        const bool isPaid = in.Read<uint8_t>() == 1;
        in.Read<uint8_t>();
        SpeakToAll(guest, channel, isPaid, in.ReadText());
    } else if (message.msgId == PrivateMessage) {
        const auto target = in.Read<int64_t>();
        in.ReadText();
        in.Read<uint8_t>();
        Whisper(guest, target, in.ReadText());
    }
}

void GameWorld::SpeakToAll(Guest& guest, uint8_t channel, bool isPaid, const std::string& text) {
    // while the player's chat shows all channels, messages go to nearby players
    if (channel == all) channel = toNeighbours;
    if (text.empty() || text.size() > maxText || (channel != toWorld && channel != toNeighbours)) return;
    if (text[0] == '@' && clock_ == Clock::Given) return Command(text);
    const Message said{talks, PublicMessage, PublicFields(guest.hero, channel, isPaid, text)};
    // messages to all maps are kept for players who are absent or changing maps
    const bool isKept = channel == toWorld && !isPaid;
    for (const Guest& each : guests_)
        if (channel == toWorld ? each.isHere || !isKept : each.hero.nature.scene == guest.hero.nature.scene)
            Tell(each, said);
    if (isKept) {
        ++said_;
        publicMessages_.push_back(said.fields);
        if (publicMessages_.size() > maxKept) publicMessages_.pop_front();
    }
    if (Being* listener = Near(guest.hero, 8)) Answer(*listener, guest.hero, 0);
}

void GameWorld::Whisper(Guest& guest, int64_t target, const std::string& text) {
    if (text.empty() || text.size() > maxText) return;
    bool isAway = true;
    Being* villager = Find(target);
    if (villager && (villager->nature.kind == Kind::Npc || villager->nature.kind == Kind::Player)) {
        isAway = false;
        Answer(*villager, guest.hero, guest.hero.person());
    }
    for (const Guest& each : guests_)
        if (each.hero.person() == target) {
            isAway = false;
            Tell(each, PrivateTo(guest.hero, text));
        }
    if (isAway) {
        const Nature& from = guest.hero.nature;
        Post({target, from.id, from.name, from.level, from.body, text, WallClock()});
    }
    Tell(guest, {talks, PrivateResult, Fields() << uint8_t(0) << target << uint8_t(isAway)});
}

// Commands for tests: "@ban Mara" removes all messages of the villager Mara, "@forget Mara" removes her from the
// contacts, "@war" makes all creatures with skills fight, and "@fall" kills all heroes.
void GameWorld::Command(const std::string& text) {
    const size_t blank = std::min(text.find(' '), text.size());
    const Being* villager = Villager(std::string(Trim(std::string_view(text).substr(blank))));
    const std::string command = text.substr(0, blank);
    if (command == "@war") return BeginWar();
    if (command == "@fall") return FellHeroes();
    for (const Guest& guest : guests_) {
        if (villager && command == "@ban") Tell(guest, {talks, Ban, Fields() << villager->person()});
        if (villager && command == "@forget")
            Tell(guest, {talks, ContactsRemoved, Fields() << uint8_t(1) << villager->person()});
    }
}

// Sends an arriving player the messages that came during the absence. Public ones are sent as new messages, because
// clients accept offline messages only once for each channel.
void GameWorld::Greet(Guest& guest) {
    const size_t missed = std::min(said_ - guest.own->heard, publicMessages_.size());
    for (size_t i = publicMessages_.size() - missed; i < publicMessages_.size(); ++i)
        Tell(guest, {talks, PublicMessage, publicMessages_[i]});
    for (const Letter& letter : TakeLetters(guest.hero.person())) {
        const Nature from{
            .name = letter.name, .kind = Kind::Hero, .id = letter.from, .body = letter.body, .level = letter.level};
        Tell(guest, PrivateTo({.nature = from}, letter.text, letter.sent));
    }
}

void GameWorld::Notice(const Guest& guest, uint8_t type, const std::string& text) {
    Tell(guest, {talks, NoticeMessage, Fields() << uint8_t(0) << type << text << std::string_view()});
}
void GameWorld::Notice(uint8_t type, const std::string& text) {
    for (const Guest& guest : guests_) Notice(guest, type, text);
}

// ---- what villagers say

Being* GameWorld::Villager(const std::string& name) {
    for (Being& being : beings_)
        if (being.nature.kind == Kind::Npc && being.nature.name == name) return &being;
    return nullptr;
}

// Lets the hero address a villager: a seller shows the wares, any other villager says something.
void GameWorld::Ask(Guest& guest, int64_t whom) {
    const Being& hero = guest.hero;
    Being* villager = Find(whom);
    if (!villager || villager->nature.kind != Kind::Npc || villager->nature.scene != hero.nature.scene ||
        Distance(villager->place, hero.place) > earshot)
        return;
    if (villager->nature.sells.empty()) return Answer(*villager, hero, 0);
    ShowWares(guest, villager, true);
}

// Lets the villager say the next line in a moment, unless another one to the same listener is still due. `to` is the
// `person` of a single listener, or 0 for everybody nearby. A villager who stands turns to the hero.
void GameWorld::Answer(Being& villager, const Being& hero, int64_t to) {
    const bool isThanked = !villager.nature.thanks.empty() && belongings_[hero.nature.id].giants > 0;
    const std::vector<std::string>& lines = isThanked ? villager.nature.thanks : villager.nature.says;
    const bool isBusy = std::any_of(sayings_.begin(), sayings_.end(), [&](const Saying& each) {
        return each.speaker == villager.handle && each.to == to;
    });
    if (lines.empty() || isBusy) return;
    const Vec2 way = hero.place - villager.place;
    if (!villager.isWalking() && way != Vec2()) {
        villager.heading = Heading({way.x, 0, way.y});
        TellAll(villager.nature.scene, Turns(villager));
    }
    const std::string& line = lines[nextLine_[villager.handle]++ % lines.size()];
    sayings_.push_back({now_ + 1.2, villager.handle, ReplaceAll(line, "{name}", hero.nature.name), to});
}

void GameWorld::VillagersTalk() {
    std::vector<Saying> due;
    std::erase_if(sayings_, [&](const Saying& each) { return each.due <= now_ && (due.push_back(each), true); });
    for (const Saying& saying : due) {
        const Being* speaker = Find(saying.speaker);
        if (!speaker) continue;
        const Message aloud{talks, PublicMessage, PublicFields(*speaker, toNeighbours, false, saying.text)};
        for (const Guest& guest : guests_)
            if (saying.to ? guest.hero.person() == saying.to : guest.hero.nature.scene == speaker->nature.scene)
                Tell(guest, saying.to ? PrivateTo(*speaker, saying.text) : aloud);
    }
    // Every 16 seconds, each hero is addressed by the nearest villager within 6 metres.
    constexpr double between = 16;
    if (std::fmod(now_, between) >= 0.1) return;
    for (const Guest& guest : guests_)
        if (Being* villager = guest.isHere ? Near(guest.hero, 6) : nullptr) Answer(*villager, guest.hero, 0);
}

}  // namespace sample
