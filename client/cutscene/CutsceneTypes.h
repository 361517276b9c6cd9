#pragma once

namespace client {

void RegisterCutsceneTypes();

}  // namespace client
