#pragma once

namespace client {

// Makes this folder's components and start-up steps known; once, at start-up.
void RegisterUITypes();

// Its parts, each in the folder of that name.
void RegisterDisplayTypes();
void RegisterModelTypes();
void RegisterTouchTypes();

}  // namespace client
