#pragma once

namespace client {

// What scripts do to these controls as children of a widget.
void OfferControlOperations();

}  // namespace client
