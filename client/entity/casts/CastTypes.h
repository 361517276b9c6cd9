#pragma once

namespace client {

void RegisterCastTypes();

}  // namespace client
