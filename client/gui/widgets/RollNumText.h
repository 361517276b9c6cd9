// A number that counts to its new value.
//
//     coins.SetValue(100, true);       // the first value is shown at once
//     coins.SetValue(150, true);       // 100, 110, 120 ... 150 in `AniTime` seconds
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class RollNumText : public Component {
public:
    float AniTime = 0.5f, Rate = 0.1f;  // seconds until the new value is reached, and between two steps
    bool isShowDown = false;            // also counts downwards

    void SetValue(int64_t value, bool isShowRoll);

    void Update() override;

    BOOST_DESCRIBE_CLASS(RollNumText, (Component), (AniTime, Rate, isShowDown, SetValue), (), ())

private:
    void Show(int64_t value);
    void StartRoll(int64_t from, int64_t to);

    int64_t newvalue = 0, _diff = 0, _curvalue = 0;
    std::optional<int64_t> _preValue;
    float _time = 0, _interval = 0;
    bool _Starting = false;
};

}  // namespace client
