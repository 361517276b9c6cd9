#pragma once

namespace client {

void RegisterGUITypes();
void RegisterGUIParts();  // called by RegisterGUITypes: the components that windows are built from
void RegisterMapTypes();
void RegisterScreenTypes();

}  // namespace client
