#pragma once

namespace client {

void RegisterClipTypes();

}  // namespace client
