// Starts the tweens of a template one after another, however long each one is: rows that fly in, stars that pop up.
//
//     int rows = list.PlayOneByOne();      // the first now, the next after `intervals` seconds
//
// While it plays the list can't be changed.
#pragma once

#include "client/Common.h"
#include "engine/ui/TweenAnimation.h"

namespace client {

class DOTweenOneByOne : public Component {
public:
    float intervals = 0.25f;
    std::vector<Ref<TweenAnimation>> animations;

    int PlayOneByOne();
    void CompleteAll();
    bool isPlaying() const { return playing_; }

    // Throw OutOfRange for places that aren't there.
    void Append(TweenAnimation* animation) { Insert(int(animations.size()), animation); }
    void Insert(int index, TweenAnimation* animation);
    void RemoveAt(int index) { RemoveRange(index, 1); }
    void RemoveRange(int from, int count);
    void RemoveToEnd(int from) { RemoveRange(from, int(animations.size()) - from); }

    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(DOTweenOneByOne, (Component),
                         (intervals, animations, PlayOneByOne, CompleteAll, isPlaying, Append, Insert, RemoveAt,
                          RemoveRange, RemoveToEnd),
                         (), ())

private:
    Sequence PlayRest();
    bool PlayDequeue();  // false once none is left

    std::deque<Ref<TweenAnimation>> animaQueue;
    SequenceHandle animaCoroutine;
    bool playing_ = false;
};

}  // namespace client
