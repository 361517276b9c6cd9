#pragma once

namespace client {

void RegisterActorTypes();

}  // namespace client
