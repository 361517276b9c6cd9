#pragma once

namespace client {

// This folder's components and data assets; RegisterUITypes calls it.
void RegisterTransitionTypes();

}  // namespace client
