#pragma once

namespace client {

// The notices' part of RegisterHUDTypes.
void RegisterNoticeTypes();

}  // namespace client
