#pragma once

namespace client {

void RegisterMapToolTypes();

}  // namespace client
