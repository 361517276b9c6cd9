#pragma once

namespace client {

// Offer scripts further operations on a widget's children, besides the members of CSGUIWidgetBase.
void OfferWidgetOperations();
void OfferWidgetParts();
void OfferWidgetTweens();
void OfferWindowOperations();  // offers scripts the operations that only windows have

}  // namespace client
