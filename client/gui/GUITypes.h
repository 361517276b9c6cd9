#pragma once

namespace client {

void RegisterGUITypes();
void RegisterGUIParts();  // the part of it that windows are put together from

}  // namespace client
