/*
 * Runs real HTTP requests against a local content server and checks what reaches their callbacks.
 * A test starts the server and an AssetWorld, sends requests with callbacks from Answers, and runs
 * frames until the expected answers have arrived. It then checks the collected texts and errors,
 * and in some tests also the server's log or the world's complaints.
 */
#include "client/assets/patch/WWWRequest.h"

#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

struct Answers {
    std::vector<std::pair<std::string, std::string>> all;
    // The callback points to this object, so the object must stay in place until the last answer.
    // Pairs are added in order of arrival, which may differ from the order of the requests.
    WWWRequest::TextCallback Take() {
        return [this](const std::string& text, const std::string& error) { all.emplace_back(text, error); };
    }
};

TEST(WWWRequest, FormsTextsAndHeadersArePosted) {
    sample::ContentServer server;
    AssetWorld world;
    Answers answers;
    std::string log = server.address() + "/log";
    // All kinds of requests share one sequence of ids, which starts at 1 in a new world.
    EXPECT_EQ(world.requests->HttpPostRequest(log, {{"a", "1"}, {"b", "x y"}}, answers.Take()), 1);
    EXPECT_EQ(world.requests->HttpPostJsonRequest(log, "{\"两\":1}", {{"Token", "t"}}, answers.Take()), 2);
    EXPECT_EQ(world.requests->HttpGetRequest(server.information(), answers.Take()), 3);
    ASSERT_TRUE(world.RunUntil([&] { return answers.all.size() == 3; }));
    for (auto& [text, error] : answers.all) EXPECT_EQ(error, "");

    std::vector<sample::ContentServer::Request> seen = server.log();
    ASSERT_EQ(seen.size(), 2u);
    // The two posts may arrive in either order. Only the JSON body starts with a brace, so this
    // puts the form first.
    if (seen[0].body.starts_with('{')) std::swap(seen[0], seen[1]);
    EXPECT_EQ(seen[0].body, "a=1&b=x%20y");
    EXPECT_EQ(seen[1].body, "{\"两\":1}");
    EXPECT_EQ(seen[1].headers["token"], "t");
}

TEST(WWWRequest, FailureReportsTheAnswerButNoSecretsFromTheUrl) {
    sample::ContentServer server;
    server.SetFaults({.status = 500});
    AssetWorld world;
    Answers answers;
    world.requests->HttpPostRequest(server.address() + "/log?token=abc", {{"password", "xyz"}}, answers.Take());
    ASSERT_TRUE(world.RunUntil([&] { return !answers.all.empty(); }));
    EXPECT_THAT(answers.all[0].second,
                AllOf(HasSubstr("[WREQ] url = http"), Not(HasSubstr("abc")), HasSubstr("result = ProtocolError"),
                      EndsWith("content = simulated error 500")));
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(AllOf(HasSubstr("error is :"), Not(HasSubstr("abc")), Not(HasSubstr("told")))));
}

TEST(WWWRequest, FullErrorTextOfTheServerIsReported) {
    sample::ContentServer server;
    AssetWorld world;
    Answers answers;
    // The server's error text repeats the path, so a long path shows whether the end of a long
    // text gets lost.
    const std::string path = "/" + std::string(3000, 'x');
    world.requests->HttpGetRequest(server.address() + path, answers.Take());
    ASSERT_TRUE(world.RunUntil([&] { return !answers.all.empty(); }));
    EXPECT_THAT(answers.all[0].second, EndsWith("content = no file " + path));
}

// The overlong answer stands for a hotel's login page, or for a server that tries to fill the disk.
TEST(WWWRequest, OverlongAnswerIsAborted) {
    sample::ContentServer server;
    // One byte more than the limit is enough to abort the request.
    server.Offer({"page", 1, 0, std::string(size_t(WWWRequest::longestAnswer) + 1, 'x')});
    AssetWorld world;
    Answers answers;
    world.requests->HttpGetRequest(server.address() + "/files/1/page", answers.Take());
    ASSERT_TRUE(world.RunUntil([&] { return !answers.all.empty(); }));
    EXPECT_THAT(answers.all[0].second, HasSubstr("sends more than"));
    EXPECT_LT(answers.all[0].second.size(), size_t(WWWRequest::longestAnswer) + 1000);
    EXPECT_EQ(answers.all[0].first, "");
}

TEST(WWWRequest, CancelledRequestsDoNotCallBack) {
    sample::ContentServer server;
    // Slows the answer down so that it should still be arriving when the request is cancelled
    // three frames later.
    server.SetFaults({.pace = {.pieceSize = 10, .pauseMs = 20}});
    AssetWorld world;
    Answers answers;
    int id = world.requests->HttpGetRequest(server.information(), answers.Take());
    world.Frames(3);
    world.requests->CancelHttpRequest(id);
    // This request fails by itself, and its callback ends the wait below. The cancelled id is not
    // reused.
    EXPECT_EQ(world.requests->WWWGet("file:///no/such/file", answers.Take()), id + 1);
    ASSERT_TRUE(world.RunUntil([&] { return !answers.all.empty(); }));
    // Gives the cancelled request time for a late callback, which would make the count 2.
    world.Frames(5);
    ASSERT_EQ(answers.all.size(), 1u);
    EXPECT_THAT(answers.all[0].second, HasSubstr("ConnectionError"));
}

}  // namespace
}  // namespace client
