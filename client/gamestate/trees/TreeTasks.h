// All of this folder's tasks become known to trees.
#pragma once

namespace client {

void RegisterTreeTasks();

}  // namespace client
