// Whether the other end is the debug server that the developer set up: it must know the key that came with the program.
//
//     check.Begin("192.0.2.7:9527");  Send(check.question());
//     if (check.Hear(received)) ...          // it answered rightly; everything else counts from now on
//
// The question names the address that was called, so that nobody can have it answered by the real server.
#pragma once

#include "client/Common.h"

namespace client {

class ServerCheck {
public:
    static constexpr std::string_view mark = "[check] ";
    static constexpr float patience = 5;        // seconds
    static constexpr int longestAnswer = 1024;  // bytes of any packet before it
    enum class State { Off, Asked, Passed, Failed };

    void Begin(const std::string& address);
    void End() { state_ = State::Off; }
    State state() const { return state_; }
    bool passed() const { return state_ == State::Passed; }
    const std::string& question() const { return question_; }

    // A text from the other side. Texts that are no answer don't count.
    void Hear(std::string_view text);
    void Wait();  // each frame

private:
    State state_ = State::Off;
    std::string question_;
    double asked_ = 0;
};

}  // namespace client
