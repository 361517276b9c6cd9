#pragma once

namespace client {

// This folder's components; RegisterGUITypes calls it.
void RegisterControlTypes();

}  // namespace client
