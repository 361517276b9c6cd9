// Detects changes of public fields, which code after AddComponent, scripts and animation clips write without any
// notification. The component that uses the fields checks them in every frame.
//
//     Seen<Ref<RectTransform>, float> seen_;
//     void LateUpdate() override { if (seen_.AreOthers(fillRect, spacing)) Show(); }
#pragma once

#include "engine/Common.h"

namespace engine {

template <class... T>
class Seen {
public:
    bool AreOthers(const T&... now) {
        if (std::tie(now...) == last_) return false;
        last_ = {now...};
        return true;
    }

private:
    std::tuple<T...> last_;
};

}  // namespace engine
