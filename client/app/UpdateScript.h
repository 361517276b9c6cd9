// The first half of the scene "Loading": initialises the modules and lets the scripts patch the client. Then it hands
// over to the `LoadingScript` on the same object.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Variant.h"

namespace client {

class UpdateScript : public Component {
public:
    static UpdateScript* Instance() { return s_Instance.get(); }

    Ref<Component> LoadingScriptComponent;

    void Start() override;
    void OnDestroy() override;
    void EnableLoadScript();

    BOOST_DESCRIBE_CLASS(UpdateScript, (Component), (), (), ())

private:
    Sequence DOStart();
    void OnLuaUpdateFinish(const Variant::List& args);

    static inline Ref<UpdateScript> s_Instance;
};

}  // namespace client
