#include "engine/files/Files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/core/Errors.h"
#include "tests/ReadOnly.h"

namespace engine {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Files, KilledWriteLeavesTheOldFileOrTheNewOne) {
    ScratchFolder folder;
    fs::path path = folder / "settings.json";
    std::string small(1000, 'a'), large(300'000, 'b');
    WriteAtomically(path, small);
    for (int round = 0; round < 40; ++round) {
        pid_t child = fork();
        if (child == 0) {
            for (;;) {
                WriteAtomically(path, large);
                WriteAtomically(path, small);
            }
        }
        usleep(500 + round * 137);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        std::string now = ReadTextFile(path);
        ASSERT_TRUE(now == small || now == large) << "torn file of " << now.size() << " bytes";
    }
    WriteAtomically(path, std::string_view("again"));
    EXPECT_EQ(ReadTextFile(path), "again");
    EXPECT_THAT(FilesBelow(folder.path()), ElementsAre(path)) << "no temporary file stays behind";
}

TEST(Files, FullDiskKeepsTheOldFile) {
    ScratchFolder folder;
    fs::path path = folder / "list.bytes";
    WriteAtomically(path, std::string_view("old"));
    pid_t child = fork();
    if (child == 0) {
        signal(SIGXFSZ, SIG_IGN);
        rlimit limit{1000, 1000};
        setrlimit(RLIMIT_FSIZE, &limit);
        try {
            WriteAtomically(path, std::string(5000, 'x'));
        } catch (const FileError&) {
            _exit(7);
        }
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(WEXITSTATUS(status), 7) << "the write must fail loudly";
    EXPECT_EQ(ReadTextFile(path), "old");
    EXPECT_THAT(FilesBelow(folder.path()), ElementsAre(path));
}

TEST(Files, ConcurrentWritesLeaveOneWholeFile) {
    ScratchFolder folder;
    const fs::path path = folder / "list.bytes";
    auto write = [&](char letter) {
        for (int i = 0; i < 100; ++i) WriteAtomically(path, std::string(20000 + size_t(letter) * 100, letter));
    };
    std::thread other(write, 'a');
    write('b');
    other.join();
    const std::string content = ReadTextFile(path);
    EXPECT_EQ(content, std::string(20000 + size_t(content[0]) * 100, content[0]));
    EXPECT_EQ(FilesBelow(folder.path()).size(), 1u) << "no temporary file stays behind";
}

TEST(Files, WritingAFileKeepsOtherFilesWithSimilarNames) {
    ScratchFolder folder;
    for (const char* name : {"list.new", "list"}) WriteAtomically(folder / name, std::string_view(name));
    EXPECT_EQ(ReadTextFile(folder / "list.new"), "list.new");
}

TEST(Files, LinksAndFoldersAtTheTemporaryNameDoNoHarm) {
    ScratchFolder folder;
    const fs::path path = folder / "settings.json", aside = folder / "settings.json.new~", letter = folder / "letter";
    for (const char* kind : {"link", "dead link", "second name", "folder"}) {
        SCOPED_TRACE(kind);
        WriteAtomically(letter, std::string_view("dear"));
        if (kind == std::string_view("link")) fs::create_symlink(letter, aside);
        if (kind == std::string_view("dead link")) fs::create_symlink(folder / "nothing", aside);
        if (kind == std::string_view("second name")) fs::create_hard_link(letter, aside);
        if (kind == std::string_view("folder")) fs::create_directories(aside / "x");
        WriteAtomically(path, std::string_view(kind));
        EXPECT_EQ(ReadTextFile(path), kind);
        EXPECT_EQ(ReadTextFile(letter), "dear");
        EXPECT_FALSE(fs::exists(folder / "nothing"));
        EXPECT_FALSE(fs::is_symlink(path));
    }
}

// A program that was started as root has left the files.
TEST(Files, FilesOfAnotherUserCanBeReplaced) {
    const ScratchFolder folder;
    fs::permissions(folder.path(), fs::perms::all);
    for (const char* file : {"log.txt", "saved.txt.new~", "loaded.txt~"}) {
        WriteAtomically(folder / file, std::string_view("old"));
        fs::permissions(folder / file, fs::perms(0444));
    }
    const ReadOnly log(folder / "log.txt");
    AppendToFile(folder / "log.txt", AsBytes(" and new"));
    EXPECT_EQ(ReadTextFile(folder / "log.txt"), "old and new");
    WriteAtomically(folder / "saved.txt", std::string_view("new"));
    EXPECT_EQ(ReadTextFile(folder / "saved.txt"), "new");
    MoveIntoPlace(folder / "loaded.txt~", folder / "loaded.txt");
    EXPECT_EQ(ReadTextFile(folder / "loaded.txt"), "old");
}

TEST(Files, JoinInsideRefusesPathsThatLeaveTheFolder) {
    struct Case {
        const char *name, *joined;  // `joined` is the expected path, or null if the name must be refused
    };
    for (Case c : std::initializer_list<Case>{{"a/b.txt", "out/a/b.txt"},
                                              {"a\\b.txt", "out/a/b.txt"},
                                              {"./a//b", "out/a/b"},
                                              {"a/../b", "out/b"},
                                              {"..a/b..", "out/..a/b.."},
                                              {"../outside/x", nullptr},
                                              {"a/../../out/x", nullptr},
                                              {"..\\x", nullptr},
                                              {"/etc/passwd", nullptr},
                                              {"\\x", nullptr},
                                              {"C:\\x", nullptr},
                                              {"a/..", nullptr},
                                              {"", nullptr}}) {
        SCOPED_TRACE(c.name);
        if (c.joined) {
            EXPECT_EQ(JoinInside("out", c.name), c.joined);
        } else {
            try {
                JoinInside("out", c.name);
                ADD_FAILURE() << "accepted";
            } catch (const BadArgument& e) {
                EXPECT_THAT(e.what(), HasSubstr(c.name));
            }
        }
    }
}

TEST(Files, ByteOrderMarkIsSkippedAndMissingFilesThrow) {
    ScratchFolder folder;
    AppendToFile(folder / "deep/er/a.txt", AsBytes("\xEF\xBB\xBF"));
    AppendToFile(folder / "deep/er/a.txt", AsBytes("两"));
    EXPECT_EQ(ReadTextFile(folder / "deep/er/a.txt"), "两");
    EXPECT_THROW(ReadFile(folder / "none.txt"), FileNotFound);
    EXPECT_THROW(ReadFile(folder / "deep"), FileError);
    EXPECT_THROW(WriteAtomically(folder / "deep/er/a.txt/b.txt", std::string_view("b")), FileError);
}

}  // namespace engine
