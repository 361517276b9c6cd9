#include "engine/ui/text/FontUser.h"

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/ui/text/Font.h"

namespace engine {

static OrderedMap<FontUser*, std::monostate>& Users() {
    static auto& users = *new OrderedMap<FontUser*, std::monostate>;
    return users;
}

void FontUser::StartUsingFonts() {
    Users().TryAdd(this, {});
}

void FontUser::StopUsingFonts() {
    Users().Remove(this);
}

void FontUser::TellAll(Font& font) {
    for (auto& [user, nothing] : Users()) try {
            user->FontTextureRebuilt(font);
        } catch (const std::exception& e) {
            LogException(e, "a text whose font has changed");
        }
}

}  // namespace engine
