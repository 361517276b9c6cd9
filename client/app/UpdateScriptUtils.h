// Beside the `UpdateScript`: hands the parts of the scripts' loading window to the `LoadingScript`, which moves them.
#pragma once

#include "client/gui/windows/IUIManager.h"

namespace client {

class UpdateScriptUtils : public Component {
public:
    static UpdateScriptUtils* Instance() { return instance_.get(); }

    // Child 0 is the text, 1 the bar, 5 the bar's value.
    void BindUILoading(const IUIWindow& window);
    static void CloseUILoading();

    void Awake() override { instance_ = this; }

    BOOST_DESCRIBE_CLASS(UpdateScriptUtils, (Component), (CloseUILoading), (), ())

private:
    static inline Ref<UpdateScriptUtils> instance_;
};

}  // namespace client
