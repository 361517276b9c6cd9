#pragma once

namespace client {

void RegisterChatTypes();

}  // namespace client
