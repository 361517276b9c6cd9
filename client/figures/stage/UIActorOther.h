// Something beside the figures in windows: one object from a bundle.
#pragma once

#include "client/figures/stage/StagePiece.h"

namespace client {

class UIActorOther : public Component {
public:
    // An empty name hides what is there.
    void SetObject(const std::string& stage);
    void SetRendererLayer(int layer) { m_RendererLayer = layer; }  // for the next one
    void DestroySelf() { Destroy(sceneObject()); }

    BOOST_DESCRIBE_CLASS(UIActorOther, (Component), (), (), ())

private:
    std::string mStageName;  // of what stands there
    StagePiece mStage;
    int m_RendererLayer = 0;
};

}  // namespace client
