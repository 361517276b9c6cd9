#pragma once

namespace client {

void RegisterGUITypes();
void RegisterGUIParts();  // registers the components that windows are built from; called by RegisterGUITypes
void RegisterMapTypes();
void RegisterScreenTypes();

}  // namespace client
