// The texts that start-up needs before any bundle is open. `CSTRING` provides them by number.
#pragma once

#include "client/Common.h"

namespace client {

bool SpeaksChinese();        // whether the device's language is Chinese; otherwise, English texts are used
std::string BuiltInTexts();  // returns the texts in the device's language, as JSON for CSTRING::InitCN

}  // namespace client
