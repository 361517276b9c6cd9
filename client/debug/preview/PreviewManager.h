// Lists the objects below its own, each with a button that switches it on and off.
#pragma once

#include "client/Common.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class PreviewManager : public ImmediateDrawer {
public:
    void Start() override;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(PreviewManager, (ImmediateDrawer), (), (), ())

private:
    std::vector<Ref<SceneObject>> m_PreviewList;
    bool m_ShowPreviewList = true;
    Vec2 m_ScrollPosition;
};

}  // namespace client
