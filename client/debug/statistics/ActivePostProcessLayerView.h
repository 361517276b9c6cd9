// Shows the post-processing profile of each camera, and the active lights.
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/ui/immediate/ImmediateDrawer.h"

namespace client {

class ActivePostProcessLayerView : public ImmediateDrawer {
public:
    bool displayCurrentPostEffect = true;
    void OnGUI() override;
    BOOST_DESCRIBE_CLASS(ActivePostProcessLayerView, (ImmediateDrawer), (displayCurrentPostEffect), (), ())

private:
    void Gather();

    std::vector<Ref<Light>> m_LightCache;
    std::vector<Ref<Camera>> m_CameraCache;
    std::optional<double> m_TimeCache;  // time of the last update of the lists, which happens once a second
};

}  // namespace client
