// Who is who: a name is a person, wherever he logs in. Each has one line, the latest.
#include "client/common/PlayerText.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "sample/world/GameWorld.h"

namespace sample {

enum : uint8_t { Welcome = 2, TakenOver = 29 };  // of the valley's messages

void GameWorld::Enter(GameServer::Player& player, const std::string& name) {
    if (GuestOf(player) || name.empty()) return;
    const Belongings newcomers{.level = newcomersLevel_, .deeds = DeedsOf(newcomersLevel_ - 1)};
    const auto [entry, isNew] = belongings_.try_emplace(PersonalId(name), newcomers);
    if (isNew) Save();  // or somebody else might get his name
    Belongings& own = entry->second;
    TakeOver(own);
    Guest& guest = guests_.emplace_back(Guest{&player, {}, &own});
    guest.hero.nature.name = name;
    guest.hero.nature.scene = 0;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    Tell(guest, {valley, Welcome,
                 Fields() << fmt::format(fmt::runtime(words_("欢迎, {}!")), name)
                          << int64_t(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()) << name});
}

static bool IsInvisible(char32_t c) {
    const bool hasNoWidth = (c >= 0x200B && c <= 0x200F) || c == 0x2060 || c == 0xFEFF;
    return hasNoWidth || engine::IsWhiteSpace(c);
}

// Returns the name in the form that other players see, or an empty text if it has no visible characters. Markup is
// disabled. Backslashes are replaced, since clients split names there and would only show the first part.
std::string GameWorld::NameIn(const std::string& typed) {
    if (std::ranges::all_of(engine::ToUtf32(typed), IsInvisible)) return "";
    return engine::ReplaceAll(client::PlayerText::Plain(typed), "\\", "＼");
}

// That nobody has had yet.
std::string GameWorld::NameLike(const std::string& name) const {
    std::string free = name;
    for (int number = 2; belongings_.contains(PersonalId(free)); ++number) free = fmt::format("{} {}", name, number);
    return free;
}

// The line before may be another device, which is told, or only seem to be there.
void GameWorld::TakeOver(const Belongings& own) {
    const auto old = std::ranges::find(guests_, &own, &Guest::own);
    if (old == guests_.end()) return;
    Tell(*old, {valley, TakenOver, ""});
    old->line->Break();
    Part(*old);
}

void GameWorld::Part(Guest& guest) {
    Leave(guest);
    guests_.remove_if([&](const Guest& each) { return &each == &guest; });
}

}  // namespace sample
