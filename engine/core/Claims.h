// Claims several values together and releases them together.
//
//     auto fog() { return std::tie(color, density); }          // two `Claimed` members of the class that owns them
//     Claims<Color, float> fog_;                               // a member of the class that claims them
//     fog_.Set(air.fog(), {Color::gray, 0.2f});
#pragma once

#include "engine/core/Claimed.h"

namespace engine {

template <class... T>
class Claims {
public:
    using Values = std::tuple<T...>;
    using Wanted = std::tuple<Claimed<T>&...>;

    void Set(const Wanted& wanted, const Values& wishes) {
        Each([&](auto i) { std::get<i>(claims_).Set(std::get<i>(wanted), std::get<i>(wishes)); });
    }
    void End() {
        Each([&](auto i) { std::get<i>(claims_).End(); });
    }
    explicit operator bool() const { return bool(std::get<0>(claims_)); }
    // Returns the values that would hold without these claims and all later ones.
    Values Below(const Wanted& wanted) const {
        Values below;
        Each([&](auto i) { std::get<i>(below) = std::get<i>(claims_).Below(std::get<i>(wanted)); });
        return below;
    }

private:
    static void Each(auto&& act) {
        [&]<size_t... i>(std::index_sequence<i...>) {
            (act(std::integral_constant<size_t, i>()), ...);
        }(std::index_sequence_for<T...>());
    }
    std::tuple<Claim<T>...> claims_;
};

}  // namespace engine
