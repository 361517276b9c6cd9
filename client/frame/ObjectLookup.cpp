#include "client/frame/ObjectLookup.h"

#include "engine/core/Time.h"

namespace client {

void ObjectLookupUpdater::OnUpdate() {
    if (!Time::IsDue(m_TimePassed, m_DelayTime)) return;
    for (size_t i = 0; i < s_ObjectLookupList.size(); ++i) s_ObjectLookupList[i]->OnUpdate();
}

}  // namespace client
