// Detects changes of public fields. Scripts, animation clips and other code write such fields directly, without
// notifying the component, so the component has to check them in every frame.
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
