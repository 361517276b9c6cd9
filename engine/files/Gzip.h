// Packs and unpacks gzip and plain zlib streams in memory. Unpacking throws FormatError if the data is damaged, or if
// it would unpack to more than `limit` bytes.
#pragma once

#include "engine/files/Bytes.h"

namespace engine {

Bytes Gzip(ByteView plain, int level = 6);
Bytes Gunzip(ByteView packed, size_t limit = 256u << 20);

Bytes PackZlib(ByteView plain, int level = 6);
Bytes UnpackZlib(ByteView packed, size_t limit = 256u << 20);

}  // namespace engine
