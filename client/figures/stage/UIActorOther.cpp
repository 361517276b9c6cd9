#include "client/figures/stage/UIActorOther.h"

namespace client {

void UIActorOther::SetObject(const std::string& stage) {
    const bool isThere = mStage.object() && stage == mStageName;
    if (mStage.object()) mStage.object()->SetActive(isThere);
    if (stage.empty() || isThere) return mStage.Cancel();
    mStage.Load(stage, transform(), m_RendererLayer, [this, stage](SceneObject& placed) {
        mStageName = stage;
        placed.transform().SetPosition(transform().position());
        placed.SetActive(true);
    });
}

}  // namespace client
