// The sample's content server, from which the client downloads its updates.
//
//     ContentServer server;                                        // on a free port
//     server.Offer({"ui/login.ab", 12, 0, bytes});
//     server.information()                                         // -> "http://127.0.0.1:PORT/information"
//
//     /information            JSON: where the files and their list are, the list's MD5, size and count of each group
//     /list                   the file list, in the client's own format; supports byte ranges
//     /files/VERSION/PATH     the files; supports byte ranges, too
//     /log                    accepts any request and keeps it
#pragma once

#include "engine/files/Bytes.h"
#include "sample/server/Listener.h"

namespace sample {

class ContentServer {
public:
    struct File {
        std::string path;
        int version = 1;
        int group = 0;
        std::string bytes;
    };
    struct Request {
        std::string method, path, query, body;
        std::map<std::string, std::string> headers;  // names in lower case
    };
    struct Faults {
        Pace pace;       // how the body of each response is sent
        int status = 0;  // unless 0, every response has this status
        bool ignoreRange = false;
        bool spoilFiles = false;  // changes a byte of each file, so that its checksum is wrong
        // the faults affect only paths that contain this text, such as "/files/" or "ui/login.ab"
        std::string only = {};
        int after = 0;  // number of requests for the paths in `only` that are served normally before the faults begin
        int times = std::numeric_limits<int>::max();  // number of these requests that the faults affect
    };

    explicit ContentServer(uint16_t port = 0);

    // Whether `requests` has them. They would fill the memory of a server that runs for long.
    std::atomic<bool> keepsRequests = true;

    uint16_t port() const { return listener_.port(); }
    std::string address() const { return fmt::format("http://127.0.0.1:{}", port()); }
    std::string information() const { return address() + "/information"; }

    void Offer(File file);
    void SetFaults(Faults faults);

    std::vector<Request> requests() const;  // all requests so far
    std::vector<Request> log() const;       // the requests to /log

private:
    struct Answer {
        int status = 200;
        std::string type = "application/octet-stream", body, extraHeaders = {};
    };

    void Serve(Connection& connection);
    Answer AnswerTo(const Request& request, const Faults& faults) const;
    static Answer AnswerWithFile(const Request& request, const Faults& faults, std::string bytes);
    std::string DescribeContent() const;
    engine::Bytes WriteList() const;

    mutable std::mutex lock_;
    std::vector<File> files_;
    std::vector<Request> requests_;
    Faults faults_;
    Listener listener_;  // last, so that its threads end before the other members go
};

}  // namespace sample
