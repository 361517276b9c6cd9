// The sample's content server: what the client patches itself from.
//
//     ContentServer server;                                        // on a free port
//     server.Offer({"ui/login.ab", 12, 0, bytes});
//     server.information()                                         // -> "http://127.0.0.1:PORT/information"
//
//     /information            where the file list lies, its MD5, the files' address, groups with size and count
//     /list                   the file list, in the client's own format
//     /files/VERSION/PATH     the files, with byte ranges
//     /log                    takes any request and keeps it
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
        Pace pace;       // of each answer's body
        int status = 0;  // answer this status, with a body that says so
        bool ignoreRange = false;
        bool spoilFiles = false;  // one byte differs from what the list promises
        std::string only = {};    // in whose paths this stands: "/files/", "ui/login.ab"; the others are served well
        int after = 0;            // so many more are served well, too
    };

    explicit ContentServer(uint16_t port = 0);

    uint16_t port() const { return listener_.port(); }
    std::string address() const { return fmt::format("http://127.0.0.1:{}", port()); }
    std::string information() const { return address() + "/information"; }

    void Offer(File file);
    void SetFaults(Faults faults);

    std::vector<Request> requests() const;  // all so far
    std::vector<Request> log() const;       // those to /log

private:
    struct Answer {
        int status = 200;
        std::string type = "application/octet-stream", body, extraHeaders = {};
    };

    void Serve(Connection& connection);
    Answer AnswerTo(const Request& request, const Faults& faults) const;
    std::string DescribeContent() const;
    engine::Bytes WriteList() const;

    mutable std::mutex lock_;
    std::vector<File> files_;
    std::vector<Request> requests_;
    Faults faults_;
    Listener listener_;  // last: its threads use the rest
};

}  // namespace sample
