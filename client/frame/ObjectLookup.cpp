#include "client/frame/ObjectLookup.h"

#include "engine/core/Time.h"

namespace client {

void ObjectLookupUpdater::OnUpdate() {
    m_TimePassed += Time::delta();
    if (m_TimePassed < m_DelayTime) return;
    m_TimePassed = 0;
    for (size_t i = 0; i < s_ObjectLookupList.size(); ++i) s_ObjectLookupList[i]->OnUpdate();
}

}  // namespace client
