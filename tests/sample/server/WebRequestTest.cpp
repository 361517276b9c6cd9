#include "engine/web/WebRequest.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/MainThread.h"
#include "engine/files/Files.h"
#include "sample/server/ContentServer.h"
#include "tests/WaitUntil.h"

namespace engine {

using sample::ContentServer;
using testing::HasSubstr;
using testing::Not;
using std::literals::operator""sv;

struct WebRequestTest : testing::Test {
    ScratchFolder folder;
    fs::path file = folder / "a folder #1, 100%" / "a.ab";
    ContentServer server;
    std::string whole = std::string(300000, 'x') + "end";
    std::string address = server.address() + "/files/12/ui/a.ab";

    WebRequestTest() { server.Offer({"ui/a.ab", 12, 0, whole}); }

    static void Finish(WebRequest& request) {
        request.Send();
        Wait([&] { return request.isDone(); });
    }
    template <class F>
    static void Wait(F ready) {
        ASSERT_TRUE(WaitUntil(ready, [] { MainThread::Drain(); }));
    }
    WebRequest Resume() {
        WebRequest request = WebRequest::Get(address);
        request.SetHeader("Range", fmt::format("bytes={}-", fs::file_size(file)));
        request.SaveTo(file, WebRequest::FileMode::Append);
        return request;
    }
};

TEST_F(WebRequestTest, RequestReceivesContentAndCountsItsBytes) {
    WebRequest request = WebRequest::Get(address);
    EXPECT_EQ(request.result(), WebResult::InProgress);
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::Success);
    EXPECT_EQ(request.status(), 200);
    EXPECT_FALSE(request.error());
    EXPECT_EQ(request.content(), whole);
    EXPECT_EQ(request.downloadedBytes(), int64_t(whole.size()));
    EXPECT_EQ(request.progress(), 1);
    EXPECT_THROW(request.Send(), InvalidOperation);
}

TEST_F(WebRequestTest, PublicServerForgetsItsRequests) {
    for (const bool keeps : {true, false}) {
        server.keepsRequests = keeps;
        WebRequest request = WebRequest::Get(address);
        Finish(request);
        EXPECT_EQ(server.requests().size(), 1);
    }
}

TEST_F(WebRequestTest, RequestSendsFormsBodiesPartsAndHeaders) {
    std::vector<WebRequest> sent;
    sent.push_back(WebRequest::PostForm(server.address() + "/log", {{"a b", "1&2"}, {"ü", ""}}));
    sent.push_back(WebRequest::Post(server.address() + "/log?x=1", "{\"a\":1}"));
    sent.back().SetHeader("Content-Type", "application/json");
    sent.push_back(
        WebRequest::PostParts(server.address() + "/log", {{"voice", std::string("a\0b", 3), "v.amr", "audio/amr"}}));
    sent.push_back(WebRequest::Put(server.address() + "/log", "put"));
    for (WebRequest& request : sent) Finish(request);

    auto log = server.log();
    ASSERT_EQ(log.size(), 4u);
    EXPECT_EQ(log[0].body, "a%20b=1%262&%C3%BC=");
    EXPECT_EQ(log[0].headers["content-type"], "application/x-www-form-urlencoded");
    EXPECT_EQ(log[1].body, "{\"a\":1}");
    EXPECT_EQ(log[1].headers["content-type"], "application/json");
    EXPECT_EQ(log[1].query, "x=1");
    EXPECT_THAT(log[2].body, HasSubstr("filename=\"v.amr\""));
    EXPECT_THAT(log[2].body, HasSubstr(std::string("a\0b", 3)));
    EXPECT_EQ(log[3].method + log[3].body, "PUTput");
}

TEST_F(WebRequestTest, FailedRequestsReportTheKindOfError) {
    struct Case {
        std::string address;
        WebResult result;
        int status;
        std::string error;
    } cases[] = {
        {server.address() + "/nothing", WebResult::ProtocolError, 404, "404"},
        {"127.0.0.1/list", WebResult::ConnectionError, 0, "begins with none of"},
        {"ftp://127.0.0.1/list", WebResult::ConnectionError, 0, "begins with none of"},
        {"http://127.0.0.1:1/", WebResult::ConnectionError, 0, "onnect"},
        {"file:///no/such file", WebResult::ConnectionError, 0, "/no/such file"},
        {"file:///tmp", WebResult::ConnectionError, 0, "folder"},
        {"file://", WebResult::ConnectionError, 0, "no file"},
    };
    for (auto& c : cases) {
        WebRequest request = WebRequest::Get(c.address);
        Finish(request);
        EXPECT_EQ(request.result(), c.result) << c.address;
        EXPECT_EQ(request.status(), c.status) << c.address;
        EXPECT_THAT(request.error().value_or("none"), HasSubstr(c.error)) << c.address;
    }
}

TEST_F(WebRequestTest, FilesAreReadByPlainPath) {
    WriteAtomically(file, "shipped"sv);
    WebRequest request = WebRequest::Get("file://" + file.string());
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::Success) << request.error().value_or("");
    EXPECT_EQ(request.content(), "shipped");
}

TEST_F(WebRequestTest, ErrorBodyStaysOutOfTheFile) {
    WriteAtomically(file, "old"sv);
    server.SetFaults({.status = 500});
    WebRequest request = Resume();
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::ProtocolError);
    EXPECT_EQ(request.content(), "simulated error 500");
    EXPECT_EQ(ReadTextFile(file), "old");
}

TEST_F(WebRequestTest, InterruptedDownloadResumesWhereItStopped) {
    server.SetFaults({.pace = {.cutAfter = 100000}});
    WebRequest first = WebRequest::Get(address);
    first.SaveTo(file);
    Finish(first);
    EXPECT_EQ(first.result(), WebResult::ConnectionError);
    EXPECT_EQ(ReadTextFile(file), whole.substr(0, 100000));

    server.SetFaults({});
    WebRequest second = Resume();
    Finish(second);
    EXPECT_EQ(second.status(), 206);
    EXPECT_EQ(ReadTextFile(file), whole);
}

TEST_F(WebRequestTest, WholeFileInAnswerToARangeReplacesTheOldOne) {
    WriteAtomically(file, "garbage"sv);
    server.SetFaults({.ignoreRange = true});
    WebRequest request = Resume();
    Finish(request);
    EXPECT_EQ(request.status(), 200);
    EXPECT_EQ(ReadTextFile(file), whole);
}

TEST_F(WebRequestTest, LoginPageInAnswerToARangeLeavesTheFileAlone) {
    const std::string part = whole.substr(0, 1000), page = "\r\n<html>Room number?",
                      longPage = page + std::string(2000, ' ');
    struct Case {
        std::string part, answer;
        bool isReplaced;
    };
    for (const Case& c :
         {Case{part, page, false}, Case{part, longPage, false}, Case{part, "", false}, Case{page, whole, true}}) {
        for (const bool hasLength : {false, true}) {
            const std::string length = hasLength ? fmt::format("Content-Length: {}\r\n", c.answer.size()) : "";
            sample::Listener hotel(0, [&](sample::Connection& connection) {
                connection.Read();
                connection.Write("HTTP/1.1 200 OK\r\n" + length + "\r\n" + c.answer);
            });
            WriteAtomically(file, c.part);
            address = fmt::format("http://127.0.0.1:{}/", hotel.port());
            WebRequest request = Resume();
            Finish(request);
            EXPECT_EQ(request.result(), c.isReplaced ? WebResult::Success : WebResult::DataProcessingError);
            EXPECT_TRUE(ReadTextFile(file) == (c.isReplaced ? c.answer : c.part)) << c.answer.substr(0, 20);
        }
    }
}

TEST_F(WebRequestTest, FileIsCompletedWhereverTheServersRangeBegins) {
    const std::string part = whole.substr(0, 1000);
    for (const auto& [range, start] :
         std::initializer_list<std::pair<std::string, size_t>>{{"Content-Range: bytes 1000-300002/300003\r\n", 1000},
                                                               {"Content-Range: bytes 512-300002/300003\r\n", 512},
                                                               {"Content-Range: bytes 0-300002/300003\r\n", 0},
                                                               {"", 1000}}) {
        sample::Listener mirror(0, [&](sample::Connection& connection) {
            connection.Read();
            connection.Write("HTTP/1.1 206 -\r\n" + range + "\r\n" + whole.substr(start));
        });
        WriteAtomically(file, part);
        address = fmt::format("http://127.0.0.1:{}/", mirror.port());
        WebRequest request = Resume();
        request.SetSizeLimit(int64_t(whole.size()));
        Finish(request);
        EXPECT_EQ(request.result(), WebResult::Success) << request.error().value_or("");
        EXPECT_TRUE(ReadTextFile(file) == whole) << range;
    }
}

TEST_F(WebRequestTest, RangeThatWouldLeaveAGapIsRefused) {
    WriteAtomically(file, "1234567"sv);
    WebRequest request = WebRequest::Get(address);
    request.SetHeader("Range", "bytes=9-");
    request.SaveTo(file, WebRequest::FileMode::Append);
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::DataProcessingError);
    EXPECT_EQ(ReadTextFile(file), "1234567");
}

TEST_F(WebRequestTest, PartThatTheServerCannotContinueIsDropped) {
    WriteAtomically(file, whole + "more");
    WebRequest request = Resume();
    Finish(request);
    EXPECT_EQ(request.status(), 416);
    EXPECT_EQ(ReadTextFile(file), "");

    // This server sends the whole file, but doesn't say so. The next attempt has to start from the beginning.
    sample::Listener mirror(0, [&](sample::Connection& connection) {
        connection.Read();
        connection.Write("HTTP/1.1 206 -\r\n\r\n" + whole);
    });
    WriteAtomically(file, whole.substr(0, 1000));
    address = fmt::format("http://127.0.0.1:{}/", mirror.port());
    WebRequest second = Resume();
    second.SetSizeLimit(int64_t(whole.size()));
    Finish(second);
    EXPECT_EQ(second.result(), WebResult::DataProcessingError);
    EXPECT_EQ(ReadTextFile(file), "");
}

TEST_F(WebRequestTest, UnwritableFileIsADataProcessingError) {
    WebRequest request = WebRequest::Get(address);
    request.SaveTo("/dev/full");
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::DataProcessingError);
    EXPECT_THAT(request.error().value(), HasSubstr("can't write /dev/full: No space left"));
}

TEST_F(WebRequestTest, EmptyFileIsCreated) {
    server.Offer({"empty", 1, 0, ""});
    WebRequest request = WebRequest::Get(server.address() + "/files/1/empty");
    request.SaveTo(file);
    Finish(request);
    EXPECT_EQ(request.result(), WebResult::Success);
    EXPECT_TRUE(fs::exists(file));
}

TEST_F(WebRequestTest, TotalAndStallTimeoutsEndARequest) {
    server.SetFaults({.pace = {.stallAfter = 10}});
    WebRequest whole = WebRequest::Get(address), stalled = WebRequest::Get(address);
    whole.SetTimeout(0.2);
    stalled.SetStallTimeout(1);
    stalled.Send();
    Finish(whole);
    Wait([&] { return stalled.isDone(); });
    EXPECT_EQ(whole.result(), WebResult::ConnectionError);
    EXPECT_EQ(stalled.error(), "nothing received for 1 s");
    EXPECT_TRUE(whole.hasStalled() && stalled.hasStalled());
}

TEST_F(WebRequestTest, StallTimeoutEndsATrickleButNotASlowDownload) {
    server.Offer({"small", 1, 0, std::string(1500, 'x')});
    for (int bytesInASecond : {20, 1000}) {
        const int pauseMs = 50;
        server.SetFaults({.pace = {.pieceSize = size_t(bytesInASecond * pauseMs / 1000), .pauseMs = pauseMs}});
        WebRequest request = WebRequest::Get(server.address() + "/files/1/small");
        request.SetStallTimeout(1);
        Finish(request);
        EXPECT_EQ(request.result() == WebResult::Success, bytesInASecond == 1000) << request.error().value_or("");
        if (bytesInASecond == 20) EXPECT_THAT(request.error().value_or(""), HasSubstr("bytes received in 1 s"));
    }
}

// None of these hosts exists, so an address that isn't refused can't be resolved.
TEST_F(WebRequestTest, ProgramCodeIsDownloadedOnlyFromThisMachineOrOverHttps) {
    struct Case {
        std::string address;
        const char* error;
    };
    const std::string refused = "would download code over plain http", own = fmt::format(":{}/list", server.port());
    for (const auto& [address, error] :
         std::initializer_list<Case>{{server.address() + "/list", ""},
                                     {"http://localhost" + own, ""},
                                     {"HTTP://127.0.0.1" + own, ""},
                                     {"http://content.invalid/list?key=secret", refused.c_str()},
                                     {"http://127.0.0.1@content.invalid/list", refused.c_str()},
                                     {"http://127.0.0.1\\@content.invalid/list", refused.c_str()},
                                     {"http://127.0.0.1.content.invalid/list", refused.c_str()},
                                     {"http://localhost.content.invalid/list", refused.c_str()},
                                     {"https://content.invalid/list", "resolve"}}) {
        WebRequest request = WebRequest::Get(address);
        request.DemandHttps();
        Finish(request);
        EXPECT_EQ(request.result() == WebResult::Success, !*error) << address;
        EXPECT_THAT(request.error().value_or(""), testing::AllOf(HasSubstr(error), Not(HasSubstr("secret"))));
    }
    WebRequest::trustsPlainHttp = true;
    WebRequest trusted = WebRequest::Get("http://content.invalid/list");
    trusted.DemandHttps();
    WebRequest::trustsPlainHttp = false;
    Finish(trusted);
    EXPECT_THAT(trusted.error().value_or(""), HasSubstr("resolve"));
}

TEST_F(WebRequestTest, HeaderWithALineBreakIsRefused) {
    WebRequest request = WebRequest::Get(address);
    request.SetHeader("Device", "a phone\r\nCookie: another's");
    Finish(request);
    EXPECT_THAT(request.error().value_or(""), HasSubstr("header \"Device\""));
    EXPECT_TRUE(server.log().empty());
}

TEST_F(WebRequestTest, NotModifiedAnswerLeavesTheFileAlone) {
    sample::Listener unchanged(0, [](sample::Connection& connection) {
        connection.Read();
        connection.Write("HTTP/1.1 304 Not Modified\r\n\r\n");
    });
    WriteAtomically(file, "still good"sv);
    WebRequest request = WebRequest::Get(fmt::format("http://127.0.0.1:{}/", unchanged.port()));
    request.SetHeader("If-None-Match", "\"12\"");
    request.SaveTo(file);
    Finish(request);
    EXPECT_EQ(request.status(), 304);
    EXPECT_EQ(ReadTextFile(file), "still good");
}

TEST_F(WebRequestTest, PutKeepsItsBodyAcrossRedirects) {
    for (int status : {301, 302, 307}) {
        sample::Listener elsewhere(0, [&](sample::Connection& connection) {
            connection.Read();
            connection.Write(fmt::format("HTTP/1.1 {} -\r\nLocation: {}/log\r\nContent-Length: 0\r\n\r\n", status,
                                         server.address()));
            connection.Read();
        });
        WebRequest request = WebRequest::Put(fmt::format("http://127.0.0.1:{}/", elsewhere.port()), "put");
        Finish(request);
        const auto log = server.log();
        ASSERT_FALSE(log.empty()) << request.error().value_or("");
        EXPECT_EQ(log.back().method + log.back().body, "PUTput") << status;
    }
}

TEST_F(WebRequestTest, HttpsDemandAlsoHoldsForRedirects) {
    sample::Listener elsewhere(0, [&](sample::Connection& connection) {
        connection.Read();
        connection.Write(fmt::format("HTTP/1.1 302 Found\r\nLocation: {}\r\nContent-Length: 0\r\n\r\n", address));
        connection.Read();
    });
    for (bool isCode : {false, true}) {
        WebRequest request = WebRequest::Get(fmt::format("http://127.0.0.1:{}/", elsewhere.port()));
        if (isCode) request.DemandHttps();
        Finish(request);
        EXPECT_EQ(request.result() == WebResult::Success, !isCode) << request.error().value_or("");
        if (isCode) EXPECT_EQ(request.error(), "the server redirects to " + address + ", which isn't https");
    }
}

TEST_F(WebRequestTest, DestroyedRequestStopsWriting) {
    server.SetFaults({.pace = {.pieceSize = 1000, .pauseMs = 20}});
    {
        WebRequest request = WebRequest::Get(address);
        request.SaveTo(file);
        request.Send();
        Wait([&] { return request.downloadedBytes() > 5000; });
        EXPECT_GT(request.progress(), 0);
        EXPECT_LT(request.progress(), 1);
    }
    auto size = fs::file_size(file);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_EQ(fs::file_size(file), size);
    EXPECT_LT(size, whole.size());
}

TEST_F(WebRequestTest, InfiniteErrorBodyIsCutOff) {
    sample::Listener chatterbox(0, [](sample::Connection& connection) {
        connection.Read();
        connection.Write("HTTP/1.1 500 -\r\n\r\n");
        for (const std::string excuse(100'000, 'x');;) connection.Write(excuse);
    });
    for (bool toFile : {false, true}) {
        WebRequest request = WebRequest::Get(fmt::format("http://127.0.0.1:{}/", chatterbox.port()));
        if (toFile) request.SaveTo(file);
        Finish(request);
        EXPECT_EQ(request.result(), WebResult::ProtocolError);
        EXPECT_EQ(request.error(), "HTTP status 500");
        EXPECT_EQ(request.content().size(), 65536u);
    }
}

TEST_F(WebRequestTest, DownloadStopsAtItsSizeLimit) {
    for (bool toFile : {false, true}) {
        for (int64_t limit : {int64_t(100'000), int64_t(whole.size())}) {
            WebRequest request = WebRequest::Get(address);
            if (toFile) request.SaveTo(file);
            request.SetSizeLimit(limit);
            Finish(request);
            const bool fits = limit == int64_t(whole.size());
            EXPECT_EQ(request.result() == WebResult::Success, fits) << toFile;
            EXPECT_LE(toFile ? fs::file_size(file) : request.content().size(), size_t(limit));
            if (!fits) EXPECT_THAT(request.error().value(), HasSubstr("more than 100000 bytes"));
        }
    }
}

}  // namespace engine
