// Names that overlap: the nearest lies on top.
#include "client/hud/overhead/HUDCanvas.h"

namespace client {

// The farthest first, so that the nearest is drawn last. Who is equally far keeps his place.
void HUDCanvas::Sort() {
    m_ZSortTimePass = 0;
    std::ranges::sort(m_ZSort, [](const ZSort& left, const ZSort& right) {
        return left.distance != right.distance ? left.distance > right.distance : left.index < right.index;
    });
    while (!m_ZSort.empty()) {  // one parent after the other
        Transform* parent = m_ZSort.front().sign->transform().parent();
        m_Sorted.clear();
        std::erase_if(m_ZSort, [&](const ZSort& each) {
            Transform& sign = each.sign->transform();
            if (sign.parent() == parent) m_Sorted.push_back(&sign);
            return sign.parent() == parent;
        });
        if (parent) parent->OrderChildren(m_Sorted);
    }
}

}  // namespace client
