/*
 * Turns a script's table into typed options held by `AppDataModel`. The type is settled first, and
 * then `Reg` reads the callbacks and the cached value as that type. An untyped option is
 * registered four times under the same key, once for each type.
 */
#include "client/frame/config/OptionsOfScripts.h"

#include "client/frame/config/AppDataModel.h"
#include "engine/core/Errors.h"
#include "engine/lua/ScriptCall.h"

namespace client {

static OptionType KindOf(const Variant& value) {
    if (value.isText()) return OptionType::str;
    if (!value.isNumber()) return OptionType::boolean;
    const double number = value.As<double>();
    // 5 and 5.0 both become int32, 0.5 becomes single. A float option that starts at a whole
    // number therefore has to give its `type`.
    return number == std::trunc(number) ? OptionType::int32 : OptionType::single;
}

template <class T>
static void Reg(const std::string& key, const ScriptTable& option) {
    AppOption<T> made;
    made.setOptionCallback = option.Get<std::function<void(const T&)>>("setOptionCallback");
    made.getOptionCallback = option.Get<std::function<T()>>("getOptionCallback");
    made.cacheValue = option.Get<T>("cacheValue");
    AppDataModel::RegOption<T>(key, std::move(made));
}

void RegOptionOfScripts(const std::string& key, const ScriptTable& option) {
    if (!option) throw BadArgument("an option of the scripts has to be a table, not nil");
    const Variant type = option.Get<Variant>("type"), value = option.Get<Variant>("cacheValue");
    if (type.isNil() && value.isNil()) {  // without a type, the option accepts all types
        Reg<int>(key, option);
        Reg<std::string>(key, option);
        Reg<float>(key, option);
        return Reg<bool>(key, option);
    }
    switch (type.isNil() ? KindOf(value) : type.As<OptionType>()) {
        case OptionType::boolean:
            return Reg<bool>(key, option);
        case OptionType::int32:
            return Reg<int>(key, option);
        case OptionType::str:
            return Reg<std::string>(key, option);
        case OptionType::single:
            return Reg<float>(key, option);
    }
    // Each case above returns, so only a `type` that matches none of them gets here.
    throw BadArgument(fmt::format("option \"{}\" has an unknown type", key));
}

}  // namespace client
