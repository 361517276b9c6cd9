#include "engine/net/NetworkThreads.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <cstdlib>
#include <thread>

#include "engine/core/Log.h"

namespace engine {
namespace {

struct Threads {
    Threads() {
        for (std::thread& thread : threads) thread = std::thread([this] { Run(); });
    }

    void Run() {
        while (!context.stopped()) {
            try {
                context.run();
            } catch (const std::exception& e) {
                LogException(e, "a socket's callback");
            }
        }
    }

    boost::asio::io_context context;
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> work{context.get_executor()};
    std::array<std::thread, 2> threads;
};

// Never destroyed, since sockets may be closed until the process ends.
Threads& threads() {
    static Threads* threads = [] {
        auto* made = new Threads;
        std::atexit([] {
            engine::threads().context.stop();
            for (std::thread& thread : engine::threads().threads) thread.join();
        });
        return made;
    }();
    return *threads;
}

}  // namespace

boost::asio::io_context& NetworkThreads() {
    return threads().context;
}

}  // namespace engine
