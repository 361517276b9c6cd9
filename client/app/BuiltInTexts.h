// The texts that start-up needs before any bundle is open. `CSTRING` provides them by number.
#pragma once

#include "client/Common.h"

namespace client {

std::string BuiltInTexts();  // returns the texts in the device's language, as JSON for CSTRING::InitCN

// The texts that may be shown before `CSTRING` has any, in the device's language.
struct StartTexts {
    const char *installing, *starting, *trouble;
};
const StartTexts& FirstTexts();

}  // namespace client
