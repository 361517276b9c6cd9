#pragma once

namespace client {

void RegisterActionTypes();
// The classes of graph nodes alone: the packer needs nothing more.
void RegisterActionNodes();

}  // namespace client
