#pragma once

namespace client {

// What scripts may do to a widget's children, beside the operations that the widget itself declares.
void OfferWidgetOperations();
void OfferWidgetParts();
void OfferWidgetTweens();
void OfferWindowOperations();  // of windows alone

}  // namespace client
