/*
 * Checks when log messages reach a listener: at once on the main thread, after the current message
 * when logged from inside a listener, and at Drain when they come from another thread. The
 * listener writes a line before and after its work, so nested delivery would show in the order.
 */
#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <thread>

#include "tests/FullErrors.h"

namespace engine {

struct LogTest : testing::Test {
    std::vector<std::string> lines;
    int id = Log::AddListener([this](auto& message, auto&, LogType) {
        lines.push_back("begin " + message);
        if (message == "outer") LogInfo("inner");
        lines.push_back("end " + message);
    });
    // The listener holds a pointer to this fixture, and the filter is static, so both are undone
    // after each test.
    ~LogTest() {
        Log::RemoveListener(id);
        Log::filter = LogType::Log;
    }
};

TEST_F(LogTest, MessageLoggedInsideAListenerIsDeliveredAfterwards) {
    LogInfo("outer");
    EXPECT_EQ(lines, (std::vector<std::string>{"begin outer", "end outer", "begin inner", "end inner"}));
}

TEST_F(LogTest, MessagesOfOtherThreadsWaitForDrain) {
    std::thread([] { LogInfo("from a worker"); }).join();
    EXPECT_TRUE(lines.empty());
    Log::Drain();
    // One message makes two lines, its begin and its end.
    EXPECT_EQ(lines.size(), 2u);
}

TEST_F(LogTest, MessagesAreDeliveredWhenStandardErrorCannotBeWritten) {
    {
        const FullErrors full;
        EXPECT_NO_THROW(LogError("the disk is full"));
    }
    EXPECT_EQ(lines, (std::vector<std::string>{"begin the disk is full", "end the disk is full"}));
}

TEST_F(LogTest, FilterHidesLesserMessagesButNeverExceptions) {
    Log::filter = LogType::Error;
    LogWarning("hidden");
    LogError("shown");
    // Even the strictest filter, which hides errors, lets exceptions through.
    Log::filter = LogType::Exception;
    LogError("hidden");
    LogException(std::runtime_error("always"));
    EXPECT_EQ(lines, (std::vector<std::string>{"begin shown", "end shown", "begin always", "end always"}));
}

}  // namespace engine
