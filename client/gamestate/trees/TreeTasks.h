// Registers all tasks of this folder for behaviour trees.
#pragma once

namespace client {

void RegisterTreeTasks();

}  // namespace client
