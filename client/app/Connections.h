// Who answers when a room of the client calls one above it. `InstallClient` calls it once; so does a test that builds
// such rooms by themselves and wants them to hear each other.
#pragma once

namespace client {

void ConnectRooms();

}  // namespace client
