// The list of all options of the application, in the order in which they are registered. Modules offer theirs; start-up
// registers those that were offered.
//
//     AppDataModel_Option::Offer("option.NetTCP.maxSendBytesPerTick", NetTCP::maxSendBytesPerTick);
#pragma once

#include "client/frame/config/AppDataModel.h"

namespace client {

class AppDataModel_Option {
public:
    // Offers a variable as an option. Called by modules when they register their types. Enumerations are passed as
    // numbers. Throws if the key isn't in the list of known options in AppDataModel_Option.cpp.
    template <class T>
    static void Offer(const std::string& key, T& theSwitch) {
        using Value = std::conditional_t<std::is_enum_v<T>, int, T>;
        Offer<Value>(key, {.setOptionCallback = [&theSwitch](const Value& value) { theSwitch = T(value); }},
                     [&theSwitch] { return Value(theSwitch); });
    }
    // Offers a variable as an option, if other code changes the variable, too: reading the option returns the present
    // value.
    template <class T>
    static void OfferLive(const std::string& key, T& theSwitch) {
        auto read = [&theSwitch] { return theSwitch; };
        Offer<T>(key, {[&theSwitch](const T& value) { theSwitch = value; }, read}, read);
    }
    // Offers an option with callbacks. `initial` returns the value at registration, for options that show their value
    // from the start.
    template <class T>
    static void Offer(const std::string& key, AppOption<T> option, std::function<T()> initial = nullptr) {
        Place(key) = [key, option = std::move(option), initial = std::move(initial)](bool showsValue) {
            AppOption<T> registered = option;
            if (showsValue && initial) registered.cacheValue = initial();
            AppDataModel::RegOption(key, std::move(registered));
        };
    }

    static void RegOption();
    static void RegOptionAuto();

private:
    using Registration = std::function<void(bool showsValue)>;
    static Registration& Place(const std::string& key);
};

}  // namespace client
