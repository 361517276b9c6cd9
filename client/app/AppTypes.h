#pragma once

namespace client {

void RegisterAppTypes();

}  // namespace client
