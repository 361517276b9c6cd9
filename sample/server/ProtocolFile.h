// Writes the protocol description file that clients load.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"

namespace sample {

// Uses the tables, not what `Link` makes of them.
engine::Bytes WriteProtocolFile(const client::NetWorkProtocolInfo& info);

}  // namespace sample
