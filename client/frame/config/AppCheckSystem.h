// Whether this build is for the review by an app store. Scripts read the value from the configuration.
#pragma once

#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/CSTRING.h"

namespace client {

class AppCheckSystem {
public:
    static inline bool isCheck = false;
    static inline std::string sdkControl;

    static void Init() {
        isCheck = GetCheckValue();
        AppDataModel::SetString(CSTRING::GET_CN(BuiltInText::AppReviewKey), isCheck ? "1" : "0");
    }
    static bool GetCheckValue() { return false; }
    static void SetSDKControl(const std::string& value) { sdkControl = value; }
};

}  // namespace client
