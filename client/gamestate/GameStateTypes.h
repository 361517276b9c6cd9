#pragma once

namespace client {

void RegisterGameStateTypes();

}  // namespace client
