#pragma once

namespace client {

void RegisterWindowTypes();

}  // namespace client
