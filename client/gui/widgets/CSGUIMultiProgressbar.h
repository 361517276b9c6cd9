// A long health bar made of layers. Two bars are used in turn for odd and even layers; the background shows the colour
// of the next layer.
//
//     bar.Animate(3, 5, 0.25f, true);                        // layer 3 of 5 is a quarter full
//     bar.Animate(2, 5, health, maxHealth, 1000, true);      // 1000 points per layer
#pragma once

#include "client/gui/widgets/CSGUIProgressbar.h"

namespace client {

class CSGUIMultiProgressbar : public Component {
public:
    Ref<SceneObject> hpBar1, hpBar2, backBar;
    Ref<UIImage> backBarImage;
    Ref<CSGUIProgressbarMultiLayer> hpLayerBar1, hpLayerBar2;
    Ref<UIImage> hpBar1_image, hpBar2_image;  // the images of both bars

    void InitBarStatues();
    void ReverseProcess();  // fills both bars

    // Show layer `curIndex`, filled to the given share. Layer `maxIndex` is the last one: no other layer lies behind
    // it.
    void Animate(int curIndex, int maxIndex, float rate, bool isAnimate);
    void Animate(int curIndex, int maxIndex, int64_t curHp, int64_t maxHp, bool isAnimate);
    void Animate(int curIndex, int maxIndex, uint64_t curHp, uint64_t maxHp, uint64_t hpPerNum, bool isAnimate);

    void Awake() override { InitBarStatues(); }
    BOOST_DESCRIBE_CLASS(CSGUIMultiProgressbar, (Component),
                         (hpBar1, hpBar2, backBar, backBarImage, hpLayerBar1, hpLayerBar2, hpBar1_image, hpBar2_image,
                          InitBarStatues, ReverseProcess, (void(int, int, float, bool))Animate,
                          (void(int, int, int64_t, int64_t, bool))Animate,
                          (void(int, int, uint64_t, uint64_t, uint64_t, bool))Animate),
                         (), ())

private:
    void Show(int curIndex, int maxIndex, float rate, bool isEmpty, bool isAnimate);
    // The highest share of a layer that `Animate` with `hpPerNum` has shown so far. Lower shares are shown without
    // animation.
    float _oldValue = 0;
};

}  // namespace client
