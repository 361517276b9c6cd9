// Logins. A name identifies a hero, whichever device the player uses. Each hero has one connection, the latest.
#include "client/common/PlayerText.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "sample/world/GameWorld.h"

namespace sample {

// Lets the player into the game. `isNewcomer`: the player hasn't chosen a name, but gets one like `name` that is free.
void GameWorld::Enter(GameServer::Player& player, std::string name, bool isNewcomer) {
    if (GuestOf(player) || name.empty()) return;
    if (isNewcomer) name = NameLike(name);
    Belongings& own = Recall(PersonalId(name));
    TakeOver(own);
    Guest& guest = guests_.emplace_back(Guest{&player, {}, &own});
    guest.hero.nature.name = name;
    guest.hero.nature.scene = 0;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    Tell(guest, {valley, Valley::Version, Fields() << protocolVersion});
    Tell(guest, {valley, Valley::Welcome,
                 Fields() << fmt::format(fmt::runtime(words_("欢迎, {}!")), name)
                          << int64_t(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()) << name});
}

static bool IsInvisible(char32_t c) {
    const bool isFormat = c == 0xAD || c == 0x034F || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) ||
                          (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
    const bool isBlankLetter = c == 0x2800 || c == 0x3164;  // an empty Braille cell, and the Hangul filler
    return isFormat || isBlankLetter || engine::IsWhiteSpace(c);
}

// Returns the name in the form that other players see, or an empty text if it is too long or has no visible
// characters. Markup is disabled. Backslashes are replaced, since clients split names there and would only show the first
// part.
std::string GameWorld::NameIn(const std::string& typed) {
    constexpr size_t longest = 32;  // the login window accepts 16, and the server may have added a number
    const std::u32string letters = engine::ToUtf32(typed);
    if (letters.size() > longest || std::ranges::all_of(letters, IsInvisible)) return "";
    return engine::ReplaceAll(client::PlayerText::Plain(typed), "\\", "＼");
}

// Ends the hero's previous connection. It may belong to another device, which is notified, or may have broken
// unnoticed.
void GameWorld::TakeOver(const Belongings& own) {
    const auto old = std::ranges::find(guests_, &own, &Guest::own);
    if (old == guests_.end()) return;
    Tell(*old, {valley, Valley::TakenOver, ""});
    old->line->Break();
    Part(*old);
}

void GameWorld::Part(Guest& guest) {
    Leave(guest);
    guests_.remove_if([&](const Guest& each) { return &each == &guest; });
}

}  // namespace sample
