#include <thread>

#include "engine/web/WebDownload.h"

namespace engine {
namespace {

class Worker {
public:
    // Never destroyed, since requests may be dropped until the process ends; its thread is joined before that.
    static Worker& instance() {
        static Worker* worker = [] {
            curl_global_init(CURL_GLOBAL_DEFAULT);
            auto* made = new Worker;
            std::atexit([] { instance().Stop(); });
            return made;
        }();
        return *worker;
    }

    void Start(std::shared_ptr<WebTransfer> transfer) {
        {
            std::scoped_lock guard(lock_);
            fresh_.push_back(std::move(transfer));
        }
        Wake();
    }

    void Wake() { curl_multi_wakeup(multi_); }

private:
    Worker() {
        thread_ = std::thread([this] { Run(); });
    }

    void Stop() {
        stopping_ = true;
        Wake();
        thread_.join();
    }

    // Runs the transfers until the program ends. The order of the steps matters: a request that was dropped before it
    // began is never started, one that is dropped while it runs receives nothing more, and one that ends in this round
    // is reported before the thread sleeps.
    void Run() {
        while (!stopping_) {
            Admit();
            DropReleased();
            int running = 0;
            curl_multi_perform(multi_, &running);
            FinishDone();
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        while (!downloads_.empty()) Remove(downloads_.begin()->first);
    }

    void Admit() {
        std::vector<std::shared_ptr<WebTransfer>> fresh;
        {
            std::scoped_lock guard(lock_);
            fresh.swap(fresh_);
        }
        for (auto& transfer : fresh)
            if (!transfer->released) Begin(std::make_unique<WebDownload>(std::move(transfer)));
    }

    // Starts a transfer. If that fails, the request fails like any other: no exception may leave this thread.
    void Begin(std::unique_ptr<WebDownload> download) {
        std::string refusal;
        try {
            refusal = download->Configure();
        } catch (const std::exception& e) {
            refusal = e.what();
        }
        if (!refusal.empty()) return download->Refuse(std::move(refusal));
        CURL* handle = download->handle();
        curl_multi_add_handle(multi_, handle);
        downloads_.emplace(handle, std::move(download));
    }

    void DropReleased() {
        std::vector<CURL*> released;
        for (auto& [handle, download] : downloads_)
            if (download->released()) released.push_back(handle);
        for (CURL* handle : released) Remove(handle);
    }

    void FinishDone() {
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            CURL* handle = message->easy_handle;
            CURLcode code = message->data.result;
            downloads_.at(handle)->Finish(code);
            Remove(handle);
        }
    }

    // Removes the handle from curl first, since erasing the download frees it.
    void Remove(CURL* handle) {
        curl_multi_remove_handle(multi_, handle);
        downloads_.erase(handle);
    }

    CURLM* multi_ = curl_multi_init();
    std::unordered_map<CURL*, std::unique_ptr<WebDownload>> downloads_;  // web thread only
    std::mutex lock_;
    std::vector<std::shared_ptr<WebTransfer>> fresh_;
    std::atomic<bool> stopping_ = false;
    std::thread thread_;
};

}  // namespace

void WebThread::Start(std::shared_ptr<WebTransfer> transfer) {
    Worker::instance().Start(std::move(transfer));
}
void WebThread::Wake() {
    Worker::instance().Wake();
}

}  // namespace engine
