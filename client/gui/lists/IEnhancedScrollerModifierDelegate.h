// The callbacks between a list and the EnhancedScrollerModifier that turns it into a carousel.
#pragma once

#include "client/Common.h"

namespace engine {
class ListCell;
class RecyclingList;
}  // namespace engine

namespace client {

class IEnhancedScrollerModifierDelegate {
public:
    // Returns the size of an entry's cell. If set, the list ignores all other sizes.
    std::function<float(RecyclingList& list, int dataIndex)> getCellHeightCallback;
    std::function<void()> onAllCellViewRefreshFinish;
    std::function<void(ListCell& cell)> onCreateCellView;
    std::function<void(int now, int before)> onFocusDataIndexChange;  // indices from 0; -1: no cell

protected:
    ~IEnhancedScrollerModifierDelegate() = default;
};

}  // namespace client
