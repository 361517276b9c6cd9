#pragma once

namespace client {

void RegisterGUITypes();
void RegisterGUIParts();  // the part of it that windows are put together from
void RegisterMapTypes();
void RegisterScreenTypes();

}  // namespace client
