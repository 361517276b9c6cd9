#pragma once

namespace client {

// This folder's bars, wheels, trees and small movements; RegisterUITypes calls it.
void RegisterSmallControls();

}  // namespace client
