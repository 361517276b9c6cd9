// Passes the elements of the scripts' loading window to the `LoadingScript` on the same object, which animates them.
#pragma once

#include "client/frame/contracts/ILoadingScreen.h"
#include "engine/core/Component.h"

namespace client {

class UpdateScriptUtils : public Component, public ILoadingScreen {
public:
    void BindUILoading(const IUIWindow& window) override;
    void Awake() override { Provide(this); }
    BOOST_DESCRIBE_CLASS(UpdateScriptUtils, (Component), (), (), ())
};

}  // namespace client
