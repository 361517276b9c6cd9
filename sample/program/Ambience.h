// A place that sounds: birds in a tree, water in a well. Scenes name a row of the sound table:
//
//     {"name": "Birds", "position": [52, 5, 76], "components": {"Ambience": {"sound": 1, "reach": 30}}}
#pragma once

#include "client/assets/bundles/AssetRef.h"
#include "engine/audio/AudioSource.h"

namespace sample {

using namespace engine;

class Ambience : public Component {
public:
    int sound = 0;
    float reach = 20, volume = 1;  // metres to silence

    void Start() override;
    BOOST_DESCRIBE_CLASS(Ambience, (Component), (sound, reach, volume), (), ())

private:
    void OnSound(AudioClip* clip, const client::AssetRefPtr& bundle);

    client::AssetRefHolder holder_;
};

}  // namespace sample
