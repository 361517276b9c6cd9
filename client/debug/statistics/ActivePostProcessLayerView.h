// Which post-processing profiles make the picture, camera by camera, and which lights are on.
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
    std::optional<double> m_TimeCache;  // when they were gathered; once a second is enough
};

}  // namespace client
