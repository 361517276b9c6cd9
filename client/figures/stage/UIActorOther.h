// An additional object beside the character previews, loaded from a bundle.
#pragma once

#include "client/figures/stage/StagePiece.h"

namespace client {

class UIActorOther : public Component {
public:
    // Loads the main object of a bundle. An empty name hides the current object.
    void SetObject(const std::string& stage);
    void SetRendererLayer(int layer) { m_RendererLayer = layer; }  // only affects objects that are loaded later
    void DestroySelf() { Destroy(sceneObject()); }

    BOOST_DESCRIBE_CLASS(UIActorOther, (Component), (), (), ())

private:
    std::string mStageName;  // bundle of the current object
    StagePiece mStage;
    int m_RendererLayer = 0;
};

}  // namespace client
