// The switches of the whole application, in one order. Their owners offer them; start-up registers those that are
// there.
//
//     AppDataModel_Option::Offer("option.NetTCP.maxSendBytesPerTick", NetTCP::maxSendBytesPerTick);
#pragma once

#include "client/frame/config/AppDataModel.h"

namespace client {

class AppDataModel_Option {
public:
    // Owners call these when their types are registered. Enumerations pass as their numbers. A name that is not in the
    // list throws: it would have no place.
    template <class T>
    static void Offer(const std::string& key, T& theSwitch) {
        using Value = std::conditional_t<std::is_enum_v<T>, int, T>;
        Offer<Value>(key, {.setOptionCallback = [&theSwitch](const Value& value) { theSwitch = T(value); }},
                     [&theSwitch] { return Value(theSwitch); });
    }
    // For switches that their owners change, too: it is asked each time.
    template <class T>
    static void OfferLive(const std::string& key, T& theSwitch) {
        auto read = [&theSwitch] { return theSwitch; };
        Offer<T>(key, {[&theSwitch](const T& value) { theSwitch = value; }, read}, read);
    }
    // `initial` is asked when the switch is registered, for those that show their value from the start.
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
