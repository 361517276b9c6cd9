// The nodes that do something, by family. Graph files name them by their kind, so that nobody needs their classes.
#pragma once

namespace client {

void RegisterFlowLeaves();
void RegisterTreeLeaves();

}  // namespace client
