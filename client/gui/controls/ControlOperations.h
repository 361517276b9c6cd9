#pragma once

namespace client {

// Offers scripts the functions that control these components in the children of a widget.
void OfferControlOperations();

}  // namespace client
