#pragma once

namespace client {

void RegisterFigureTypes();

}  // namespace client
