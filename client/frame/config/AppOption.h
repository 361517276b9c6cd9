// A run-time switch that configuration and scripts reach by name. The switch stays its owner's.
#pragma once

#include "client/Common.h"

namespace client {

enum class OptionType { boolean = 0, int32 = 1, str = 2, single = 3 };
BOOST_DESCRIBE_ENUM(OptionType, boolean, int32, str, single)

template <class T>  // bool, int, std::string or float
struct AppOption {
    std::function<void(const T&)> setOptionCallback;  // may be none
    std::function<T()> getOptionCallback;             // none: what was set last is told
    T cacheValue{};

    T Get() const { return getOptionCallback ? getOptionCallback() : cacheValue; }
    void Set(const T& value) {
        if (setOptionCallback) setOptionCallback(value);
        cacheValue = value;  // not when the setter failed
    }
};

}  // namespace client
