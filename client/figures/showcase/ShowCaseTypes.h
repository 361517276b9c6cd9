#pragma once

namespace client {

void RegisterShowCaseTypes();

}  // namespace client
