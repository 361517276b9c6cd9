#pragma once

namespace client {

void RegisterEntityTypes();

}  // namespace client
