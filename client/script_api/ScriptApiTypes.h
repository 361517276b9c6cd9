#pragma once

namespace client {

void RegisterScriptApiTypes();

}  // namespace client
