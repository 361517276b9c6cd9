#pragma once

namespace client {

void RegisterGUITypes();

}  // namespace client
