#include "engine/input/KeyCode.h"

#include <charconv>

#include "engine/input/KeyNames.h"

namespace engine {

std::string KeyName(KeyCode code) {
    const char* name = boost::describe::enum_to_string(code, nullptr);
    return name ? name : std::to_string(int(code));
}

KeyCode FindKey(std::string_view name) {
    KeyCode code = KeyCode::None;
    if (boost::describe::enum_from_string(std::string(name).c_str(), code)) return code;
    int number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    return KeyName(KeyCode(number)) == name ? KeyCode(number) : KeyCode::None;
}

}  // namespace engine
