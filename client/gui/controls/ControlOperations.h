#pragma once

namespace client {

// Offers scripts the functions that control this folder's components in the children of a widget.
void OfferControlOperations();

}  // namespace client
