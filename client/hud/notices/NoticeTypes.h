#pragma once

namespace client {

// Registers the classes of the notices; called by RegisterHUDTypes.
void RegisterNoticeTypes();

}  // namespace client
