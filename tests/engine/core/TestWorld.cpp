#include "tests/engine/core/TestWorld.h"

namespace engine {

TestWorld::TestWorld()
    : listener_(Log::AddListener([this](const std::string& message, const std::string&, LogType type) {
          if (type != LogType::Log) complaints.push_back(message);
      })) {}

TestWorld::~TestWorld() {
    Log::RemoveListener(listener_);
    Time::SetRealTime({});
    EXPECT_THAT(complaints, testing::IsEmpty()) << "the log holds warnings or errors that the test didn't expect";
}

}  // namespace engine
