#include "client/gui/maps/ScriptFields.h"

#include "engine/lua/ScriptCall.h"
#include "engine/text/Text.h"

namespace client {

Variant ScriptFields::At(const char* key) const {
    return table_.Get<Variant>(key);
}
void ScriptFields::Read(const char* key, int& field) const {
    if (const Variant value = At(key); !value.isNil()) field = Number<int>(value);
}
void ScriptFields::Read(const char* key, float& field) const {
    if (const Variant value = At(key); !value.isNil()) field = Number<float>(value);
}
void ScriptFields::Read(const char* key, bool& field) const {
    if (const Variant value = At(key); !value.isNil()) field = value.As<bool>();
}
void ScriptFields::Read(const char* key, Vec2& field) const {
    if (const Variant value = At(key); !value.isNil()) field = value.As<Vec2>();
}
void ScriptFields::Read(const char* key, std::string& field) const {
    if (const Variant value = At(key); !value.isNil()) field = value.ToText();
}

template <class T>
T ScriptFields::Number(const Variant& value) {
    if (!value.isText()) return value.As<T>();
    const std::string text = value.As<std::string>();
    const std::optional<T> number = ParseNumber<T>(text);
    if (!number) throw FormatError(fmt::format("\"{}\" is no number", text));
    return *number;
}
template int ScriptFields::Number(const Variant&);
template float ScriptFields::Number(const Variant&);

std::vector<int> ScriptFields::Numbers(const Variant& list) {
    std::vector<int> numbers;
    if (list.isList()) {
        for (const Variant& each : list.list()) numbers.push_back(Number<int>(each));
    } else {
        const auto table = list.As<std::shared_ptr<ScriptTable>>();
        if (!table) throw BadArgument("a list of numbers is expected, not nil");
        for (int i = 1; i <= table->length(); ++i) numbers.push_back(Number<int>(table->Get<Variant>(i)));
    }
    return numbers;
}

}  // namespace client
