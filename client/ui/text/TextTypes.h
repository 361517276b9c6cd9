#pragma once

namespace client {

void RegisterTextTypes();

}  // namespace client
