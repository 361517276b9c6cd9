// The worker threads that all sockets share. Only the .cpp files of engine/net need this.
#pragma once

namespace boost::asio {
class io_context;
}

namespace engine {

// Started by the first use, joined when the process ends.
boost::asio::io_context& NetworkThreads();

}  // namespace engine
