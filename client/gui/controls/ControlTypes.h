#pragma once

namespace client {

// Registers this folder's components; called by RegisterGUITypes.
void RegisterControlTypes();

}  // namespace client
