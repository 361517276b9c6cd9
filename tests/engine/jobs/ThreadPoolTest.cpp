/*
 * Checks that jobs on a ThreadPool deliver their results and errors, begin by priority and end on
 * Quit, and that ParallelFor visits each index once even from within a job. Pools with a single
 * thread make the order of jobs predictable. The jobs write to locals of the test by reference, so
 * a test waits for them before it reads the results.
 */
#include "engine/jobs/ThreadPool.h"

#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/jobs/ParallelFor.h"

namespace engine {

TEST(ThreadPool, ResultIsReadableOnceAJobIsDone) {
    ThreadPool pool(4);
    std::vector<int> results(500);
    std::vector<JobHandle> jobs;
    // The results are plain ints without a lock, so seeing isDone() return true must by itself
    // make the job's write visible to this thread.
    for (int& result : results) jobs.push_back(pool.Start([&](const Job&) { result = 7; }));
    for (size_t i = 0; i < jobs.size(); ++i) {
        while (!jobs[i]->isDone()) std::this_thread::yield();
        EXPECT_EQ(results[i], 7);
    }
}

TEST(ThreadPool, ErrorEndsOnlyItsOwnJob) {
    // With one thread, the next job can only run if that thread survived the exception.
    ThreadPool pool(1);
    JobHandle job = pool.Start([](const Job&) { throw FormatError("damaged"); });
    job->Wait();
    EXPECT_THROW(job->RethrowError(), FormatError);
    JobHandle next = pool.Start([](const Job&) {});
    next->Wait();
    EXPECT_FALSE(next->failed());
}

TEST(ThreadPool, JobsBeginByTheirPriorityWhichMayChangeMeanwhile) {
    ThreadPool pool(1);
    std::atomic<bool> mayBegin = false;
    // Keeps the only thread busy, so that the jobs below queue up and their priorities decide.
    pool.Start([&](const Job&) { mayBegin.wait(false); });
    std::string begun;
    const auto of = [](int number) { return std::make_shared<std::atomic<int>>(number); };
    const auto start = [&](const Priority& priority, char name) {
        return pool.Start(priority, [&begun, name](const Job&) { begun += name; });
    };
    const Priority changed = of(7);
    const JobHandle last = start(of(6), 'd');
    // Lower numbers begin first and equal ones in the order they were started: a and b with 2,
    // then c, lowered from 7 to 3 while it waits, then d with 6. Without the change c would come
    // last.
    start(of(2), 'a'), start(changed, 'c'), start(of(2), 'b');
    *changed = 3;
    // Must be set before the notification, or the waiting job would see the old value and go on
    // sleeping.
    mayBegin = true;
    mayBegin.notify_all();
    last->Wait();
    EXPECT_EQ(begun, "abcd");
}

TEST(ThreadPool, QuitEndsRunningJobsAndSkipsWaitingOnes) {
    ThreadPool pool(1);
    std::atomic<bool> begun = false;
    bool second = false;
    JobHandle longJob = pool.Start([&](const Job& job) {
        for (begun = true; !job.cancelled();) std::this_thread::yield();
    });
    JobHandle waiting = pool.Start([&](const Job&) { second = true; });
    while (!begun) std::this_thread::yield();
    // The loop above made sure that the long job is already running; otherwise it could be skipped
    // like the waiting one.
    pool.Quit();
    EXPECT_TRUE(longJob->isDone() && waiting->isDone());
    // A job started after Quit never runs, but its handle is done, so nobody waits for it forever.
    EXPECT_TRUE(pool.Start([&](const Job&) { second = true; })->isDone());
    EXPECT_FALSE(second);
}

TEST(ParallelFor, EveryIndexIsVisitedOnceAlsoInsideAJob) {
    std::vector<int> visits(10'007);
    auto visit = [&](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) ++visits[i];
    };
    // As many jobs as threads, each with a ParallelFor of its own: none of them may wait for a free thread.
    std::vector<JobHandle> jobs;
    std::atomic<size_t> sum = 0;
    for (size_t i = 0; i < ThreadPool::Shared().size(); ++i)
        jobs.push_back(ThreadPool::Shared().Start(
            [&](const Job&) { ParallelFor(1000, 10, [&](size_t begin, size_t end) { sum += end - begin; }); }));
    ParallelFor(visits.size(), 100, visit);
    // 10'007 isn't a multiple of the batch size 100, so the last batch has only 7 indices.
    EXPECT_EQ(std::count(visits.begin(), visits.end(), 1), 10'007);
    for (auto& job : jobs) job->Wait();
    EXPECT_EQ(sum, 1000 * jobs.size());

    // The second callback runs once for each batch, on the calling thread, after the batch's work.
    std::vector<size_t> finished;
    ParallelFor(visits.size(), 100, visit, [&, here = std::this_thread::get_id()](size_t begin, size_t end) {
        EXPECT_EQ(here, std::this_thread::get_id());
        EXPECT_EQ(std::count(visits.begin() + ptrdiff_t(begin), visits.begin() + ptrdiff_t(end), 2), end - begin);
        finished.push_back(begin);
    });
    // Batches may finish in any order; sorting puts equal starts side by side, where the search
    // below would find them.
    std::ranges::sort(finished);
    EXPECT_EQ(finished.size(), 101u);
    EXPECT_EQ(std::ranges::adjacent_find(finished), finished.end());
    // With batches of one index, exactly one batch throws, and its error must reach the caller.
    EXPECT_THROW(ParallelFor(100, 1,
                             [](size_t i, size_t) {
                                 if (i == 50) throw OutOfRange("50");
                             }),
                 OutOfRange);
}

}  // namespace engine
