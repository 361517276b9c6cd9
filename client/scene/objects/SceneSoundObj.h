// A sound of the map. It is active while it can be heard, and destroyed after it has been inactive for 10 seconds.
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

    // Registers the sound with the SoundManager, which applies the volume for scene sounds.
    void Awake() override;
    void Update() override {}
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(SceneSoundObj, (DynamicObjBase), (), (), ())
};

}  // namespace client
