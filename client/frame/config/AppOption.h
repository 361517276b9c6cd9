// An option that the configuration and scripts reach by name. The value itself belongs to the module that offers the
// option.
#pragma once

#include "client/Common.h"

namespace client {

enum class OptionType { boolean = 0, int32 = 1, str = 2, single = 3 };
BOOST_DESCRIBE_ENUM(OptionType, boolean, int32, str, single)

template <class T>  // bool, int, std::string or float
struct AppOption {
    std::function<void(const T&)> setOptionCallback;  // may be null
    std::function<T()> getOptionCallback;             // null: reads return the last value set
    T cacheValue{};

    T Get() const { return getOptionCallback ? getOptionCallback() : cacheValue; }
    void Set(const T& value) {
        if (setOptionCallback) setOptionCallback(value);
        cacheValue = value;  // not reached if the callback throws
    }
};

}  // namespace client
