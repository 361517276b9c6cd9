// Marks an element that tutorials find by its object's name:
//
//     Transform* ok = CSGUIGuideTag::GetGuideTag("ShopOk");     // if several have this name, the latest
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class CSGUIGuideTag : public Component {
public:
    static Transform* GetGuideTag(const std::string& name);

    void OnEnable() override { s_ActiveGuideTag.emplace_back(this); }
    void OnDisable() override { std::erase(s_ActiveGuideTag, Ref<CSGUIGuideTag>(this)); }

    BOOST_DESCRIBE_CLASS(CSGUIGuideTag, (Component), (GetGuideTag), (), ())

private:
    static inline std::vector<Ref<CSGUIGuideTag>> s_ActiveGuideTag;
};

// Has no function. It exists because templates contain it.
MARKER(CSGUIJumpPoint)

}  // namespace client
