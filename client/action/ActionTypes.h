#pragma once

namespace client {

void RegisterActionTypes();

}  // namespace client
