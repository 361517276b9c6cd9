#pragma once

namespace client {

void RegisterScriptTypes();

}  // namespace client
