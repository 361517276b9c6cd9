// Fields that anybody may write without a word: code after AddComponent, scripts, clips. Who goes by them looks each
// frame whether they are others than last time.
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
