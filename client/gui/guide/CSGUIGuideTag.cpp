#include "client/gui/guide/CSGUIGuideTag.h"

namespace client {

Transform* CSGUIGuideTag::GetGuideTag(const std::string& name) {
    for (size_t i = s_ActiveGuideTag.size(); i-- > 0;)
        if (const Ref<CSGUIGuideTag>& tag = s_ActiveGuideTag[i]; tag && tag->name() == name) return &tag->transform();
    return nullptr;
}

}  // namespace client
