#pragma once

namespace client {

void RegisterFrameTypes();

}  // namespace client
