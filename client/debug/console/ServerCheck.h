// Checks that the other side is the developer's debug server: it must know the key that comes with the program.
//
//     check.Begin("192.0.2.7:9527");  Send(check.question());
//     check.Hear(received);  if (check.passed()) ...     // the answer was right; accept everything else from now on
//
// The question contains the address that was called, so that an impostor can't get the answer from the real server.
#pragma once

#include "client/Common.h"

namespace client {

class ServerCheck {
public:
    static constexpr std::string_view mark = "[check] ";
    static constexpr float patience = 5;        // seconds to wait for the answer
    static constexpr int longestAnswer = 1024;  // bytes; longer packets are refused until the server has passed
    enum class State { Off, Asked, Passed, Failed };

    void Begin(const std::string& address);
    void End() { state_ = State::Off; }
    State state() const { return state_; }
    bool passed() const { return state_ == State::Passed; }
    const std::string& question() const { return question_; }

    // Checks the server's answer; the state is then Passed or Failed. Ignores texts that aren't an answer.
    void Hear(std::string_view text);
    void Wait();  // called in each frame; fails the check after `patience`

private:
    State state_ = State::Off;
    std::string question_;
    double asked_ = 0;
};

}  // namespace client
