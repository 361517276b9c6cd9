// The texts that start-up needs before any bundle is open. `CSTRING` gives them out by their numbers.
#pragma once

#include "client/Common.h"

namespace client {

bool SpeaksChinese();        // the device; else players read English
std::string BuiltInTexts();  // as JSON, for CSTRING::InitCN

}  // namespace client
