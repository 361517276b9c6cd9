#include "client/common/FTP.h"

#include <gmock/gmock.h>

#include <future>

#include "engine/files/Files.h"
#include "sample/server/Listener.h"

namespace client {
namespace {

using sample::Connection;
using sample::ConnectionLost;
using testing::ElementsAre;
using testing::HasSubstr;

// An FTP server that keeps its files in memory and serves one client at a time.
class FtpServer {
public:
    std::map<std::string, std::string> files;
    std::string lastUser;
    std::string address() const { return fmt::format("127.0.0.1:{}", control_.port()); }

private:
    using Work = std::function<void(Connection&)>;

    void Serve(Connection& control) {
        std::string received, folder;
        control.Write("220 ready\r\n");
        for (;;) {
            size_t end;
            while ((end = received.find("\r\n")) == std::string::npos) received += control.Read();
            const std::string line = received.substr(0, end), verb = line.substr(0, line.find(' ')),
                              name = line.size() > verb.size() ? line.substr(verb.size() + 1) : "";
            received.erase(0, end + 2);
            control.Write(Answer(control, verb, name, folder) + "\r\n");
        }
    }

    std::string Answer(Connection& control, const std::string& verb, const std::string& name, std::string& folder) {
        if (verb == "USER") {
            lastUser = name;
            return "331 and the password";
        }
        if (verb == "PASS") return name == "secret" ? "230 welcome" : "530 no";
        if (verb == "PWD") return "257 \"/\"";
        if (verb == "CWD") {
            folder += name + "/";
            return "250 there";
        }
        if (verb == "TYPE") return "200 fine";
        if (verb == "EPSV") {
            job_ = std::make_shared<Job>();
            return fmt::format("229 come (|||{}|)", data_.port());
        }
        if (verb == "RETR" && !files.contains(folder + name)) {
            job_->work.set_value([](Connection&) {});
            return "550 no such file";
        }
        if (verb == "RETR") return Transfer(control, [&](Connection& data) { data.Write(files[folder + name]); });
        if (verb == "STOR")
            return Transfer(control, [&](Connection& data) {
                std::string& content = files[folder + name];
                try {
                    for (;;) content += data.Read();
                } catch (const ConnectionLost&) {
                }
            });
        if (verb == "NLST")
            return Transfer(control, [&](Connection& data) {
                for (auto& [path, content] : files) data.Write(path + "\r\n");
            });
        return "500 unknown";
    }

    std::string Transfer(Connection& control, const Work& work) {
        control.Write("150 here it comes\r\n");
        job_->work.set_value(work);
        job_->done.get_future().wait_for(std::chrono::seconds(10));
        return "226 done";
    }

    // What to do with the next data connection.
    struct Job {
        std::promise<Work> work;
        std::promise<void> done;
    };
    std::shared_ptr<Job> job_;
    sample::Listener data_{0, [this](Connection& connection) {
                               const std::shared_ptr<Job> job = job_;
                               job->work.get_future().get()(connection);
                               job->done.set_value();
                           }};
    sample::Listener control_{0, [this](Connection& connection) { Serve(connection); }};
};

}  // namespace

TEST(FTPTest, FilesAreTransferredAndFailuresReported) {
    FtpServer server;
    std::vector<std::string> messages;
    FTP::logCallback = [&](const std::string& message) { messages.push_back(message); };
    FTP::strFTPIP = server.address();
    FTP::strFTPUser = "tool";
    FTP::strFTPPSW = "secret";
    ScratchFolder folder;
    const std::string here = folder.path().string(), whole = std::string(5000, 'x') + "end\r\n";
    WriteAtomically(folder / "a b.txt", whole);

    EXPECT_TRUE(FTP::Upload("dir", here + "/a b.txt", ""));
    EXPECT_TRUE(FTP::Upload("dir", here + "/a b.txt", "@save1"));
    EXPECT_EQ(server.files["dir/a b.txt"], whole);
    EXPECT_EQ(server.lastUser, "tool");
    EXPECT_EQ(FTP::Download(here + "/new", "copy", "dir", "a b.txt"), 0);
    EXPECT_EQ(ReadTextFile(folder / "new" / "copy"), whole);
    EXPECT_THAT(FTP::ListFiles(""), testing::Optional(ElementsAre("@save1")));
    EXPECT_THAT(messages, ElementsAre("[dz-list]@save1", "[dz-list]dir/a b.txt"));

    messages.clear();
    EXPECT_EQ(FTP::Download(here + "/new", "copy", "", "unknown"), -1);
    EXPECT_EQ(ReadTextFile(folder / "new" / "copy"), whole) << "a failed download must leave the old file";
    FTP::strFTPPSW = "wrong";
    EXPECT_FALSE(FTP::Upload("", here + "/a b.txt", ""));
    EXPECT_EQ(FTP::ListFiles("dir"), std::nullopt);
    ASSERT_EQ(messages.size(), 3u);
    EXPECT_THAT(messages[1], HasSubstr("Error\u00A0in\u00A0getting\u00A0the\u00A0Upload!"));
    for (const std::string& message : messages) EXPECT_THAT(message, testing::Not(HasSubstr("wrong")));
    FTP::logCallback = nullptr;
}

}  // namespace client
