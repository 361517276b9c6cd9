// A sound of the map. The layer of sounds shows it where it can be heard; hidden for 10 seconds, it goes.
#pragma once

#include "client/scene/objects/DynamicObjBase.h"
#include "client/scene/objects/SceneObjConfig.h"

namespace client {

class SceneSoundObj : public DynamicObjBase {
public:
    static inline float _killTime = 10;

    void SetObjActive(bool active) override { sceneObject().SetActive(active); }
    void DestroyObj() override { Destroy(sceneObject()); }
    float hiddenLifetime() const override { return _killTime; }
    void SetAudioSourceData(const SceneObjAudio& data);

    // Its volume is that of the scene's sounds.
    void Awake() override;
    void Update() override {}
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SceneSoundObj, (DynamicObjBase), (), (), ())
};

}  // namespace client
