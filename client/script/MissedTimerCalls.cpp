// When a script's timer calls next: after a long frame it makes up for the calls that it missed, or passes over them.
// One whose function failed never calls again.
#include "client/script/TimerHelper.h"

namespace client {

bool TimerHelper::TimerEntry::Update(float updatetime) {
    if (count < 1 || errorFlag) return true;
    if (updatetime < duetime) return false;
    const uint32_t own = id;
    const int left = count--;
    errorFlag = true;  // should the callback fail, the next walk ends the timer
    const ScriptFunction called = callback;
    called(own, updatetime, left);
    if (id != own) return false;  // all timers ended inside
    errorFlag = false;
    const float late = duration > 0 ? std::fmod(updatetime - duetime, duration) : duration;
    duetime = ignoreIfPass ? updatetime + duration - late : duetime + duration;
    return count < 1;
}

}  // namespace client
