// Starts the tweens of a template one after another at fixed intervals, whatever their durations: rows that slide in,
// stars that pop up.
//
//     int rows = list.PlayOneByOne();      // the first now, the next after `intervals` seconds
//
// The list can't be changed while it plays.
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

    // These throw OutOfRange if the list has no such index.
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
    bool PlayDequeue();  // starts the next tween that is waiting; returns false if there is none

    std::deque<Ref<TweenAnimation>> animaQueue;
    SequenceHandle animaCoroutine;
    bool playing_ = false;
};

}  // namespace client
