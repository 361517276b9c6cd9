#pragma once

namespace client {

void RegisterEffectTypes();

}  // namespace client
