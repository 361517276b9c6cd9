#include "sample/server/ContentServer.h"

#include <boost/json.hpp>

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/files/Checksum.h"
#include "engine/text/Text.h"

namespace sample {
namespace {

std::string TakeLine(std::string& text) {
    size_t end = text.find("\r\n");
    std::string line = text.substr(0, end);
    text.erase(0, end + 2);
    return line;
}

// Reads one request from the connection. `waiting` keeps bytes that were received but belong to the next request.
ContentServer::Request ReadRequest(Connection& connection, std::string& waiting) {
    while (waiting.find("\r\n\r\n") == std::string::npos) waiting += connection.Read();
    ContentServer::Request request;
    std::string first = TakeLine(waiting);
    size_t path = first.find(' ') + 1;
    request.method = first.substr(0, path - 1);
    request.path = first.substr(path, first.find(' ', path) - path);
    if (size_t mark = request.path.find('?'); mark != std::string::npos) {
        request.query = request.path.substr(mark + 1);
        request.path.resize(mark);
    }
    request.path = engine::UnescapeUrl(request.path, false);

    for (std::string line; !(line = TakeLine(waiting)).empty();) {
        size_t colon = line.find(':');
        std::string name = engine::ToLower(line.substr(0, colon));
        size_t value = line.find_first_not_of(' ', colon + 1);
        request.headers[name] = value == std::string::npos ? "" : line.substr(value);
    }
    size_t length = request.headers.contains("content-length") ? std::stoull(request.headers["content-length"]) : 0;
    if (request.headers.contains("expect")) connection.Write("HTTP/1.1 100 Continue\r\n\r\n");
    while (waiting.size() < length) waiting += connection.Read();
    request.body = waiting.substr(0, length);
    waiting.erase(0, length);
    return request;
}

}  // namespace

ContentServer::ContentServer(uint16_t port) : listener_(port, [this](Connection& connection) { Serve(connection); }) {}

void ContentServer::Offer(File file) {
    std::scoped_lock guard(lock_);
    std::erase_if(files_, [&](const File& old) { return old.path == file.path; });
    files_.push_back(std::move(file));
}

void ContentServer::SetFaults(Faults faults) {
    std::scoped_lock guard(lock_);
    faults_ = faults;
}

std::vector<ContentServer::Request> ContentServer::requests() const {
    std::scoped_lock guard(lock_);
    return requests_;
}

std::vector<ContentServer::Request> ContentServer::log() const {
    std::vector<Request> log = requests();
    std::erase_if(log, [](const Request& request) { return request.path != "/log"; });
    return log;
}

void ContentServer::Serve(Connection& connection) {
    for (std::string waiting;;) {
        Request request = ReadRequest(connection, waiting);
        Answer answer;
        Faults faults;
        {
            std::scoped_lock guard(lock_);
            if (keepsRequests) requests_.push_back(request);
            const bool isMeant = request.path.find(faults_.only) != std::string::npos;
            if (isMeant && --faults_.after < 0 && --faults_.times >= 0) faults = faults_;
            answer = AnswerTo(request, faults);
        }
        std::string head = fmt::format("HTTP/1.1 {} -\r\nContent-Type: {}\r\nContent-Length: {}\r\n{}\r\n",
                                       answer.status, answer.type, answer.body.size(), answer.extraHeaders);
        connection.SetPace({});
        connection.Write(head);
        connection.SetPace(faults.pace);
        connection.Write(answer.body);
    }
}

ContentServer::Answer ContentServer::AnswerTo(const Request& request, const Faults& faults) const {
    if (faults.status) return {faults.status, "text/plain", fmt::format("simulated error {}", faults.status)};
    if (request.path == "/information") return {200, "application/json", DescribeContent()};
    if (request.path == "/log") return {200, "text/plain", ""};
    if (request.path == "/list") return AnswerWithFile(request, faults, std::string(engine::AsText(WriteList())));

    for (const File& file : files_) {
        if (request.path != fmt::format("/files/{}/{}", file.version, file.path)) continue;
        std::string bytes = file.bytes;
        if (faults.spoilFiles && !bytes.empty()) bytes.back() ^= 1;
        return AnswerWithFile(request, faults, std::move(bytes));
    }
    return {404, "text/plain", "no file " + request.path};
}

// Returns the whole file, or the part of it that was requested.
ContentServer::Answer ContentServer::AnswerWithFile(const Request& request, const Faults& faults, std::string bytes) {
    auto range = request.headers.find("range");
    const size_t size = bytes.size();
    unsigned long long first = 0, last = size - 1;
    if (faults.ignoreRange || range == request.headers.end() ||
        std::sscanf(range->second.c_str(), "bytes=%llu-%llu", &first, &last) < 1)
        return {.body = std::move(bytes)};
    if (first >= size) return {416, "text/plain", "the requested range starts after the end of the file"};
    last = std::min<unsigned long long>(last, size - 1);
    return {.status = 206,
            .body = bytes.substr(first, last - first + 1),
            .extraHeaders = fmt::format("Content-Range: bytes {}-{}/{}\r\n", first, last, size)};
}

std::string ContentServer::DescribeContent() const {
    struct Group {
        int version = 0;
        int64_t size = 0, count = 0;
    };
    std::map<int, Group> groups;
    int version = 0;
    for (const File& file : files_) {
        Group& group = groups[file.group];
        group.version = std::max(group.version, file.version);
        group.size += int64_t(file.bytes.size());
        ++group.count;
        version = std::max(version, file.version);
    }
    boost::json::object groupVersion;
    for (auto& [id, group] : groups)
        groupVersion[std::to_string(id)] = {{"version", group.version}, {"size", group.size}, {"count", group.count}};
    return boost::json::serialize(boost::json::object{{"CDNURL", address() + "/files"},
                                                      {"assetbundleServerInfo", address() + "/list"},
                                                      {"assetbundleServerInfoCRC", engine::Md5(WriteList())},
                                                      {"svnVersion", version},
                                                      {"groupVersion", groupVersion}});
}

engine::Bytes ContentServer::WriteList() const {
    std::vector<client::AssetBundleInfo> entries;
    for (const File& file : files_) {
        client::AssetBundleInfo& entry = entries.emplace_back();
        entry.filePath = file.path;
        entry.version = entry.svn = file.version;
        entry.crc = engine::Crc32(engine::AsBytes(file.bytes));
        entry.fileSize = int64_t(file.bytes.size());
        entry.group = file.group;
    }
    return client::AssetBundleInfoList("the sample's content", std::move(entries)).Write();
}

}  // namespace sample
