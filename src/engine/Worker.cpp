#include "engine/Worker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/Loop.h"

namespace {

// One thread; it starts with the first job and ends with the program.
class Worker {
public:
    ~Worker() {
        {
            const std::lock_guard guard(_lock);
            _ending = true;
        }
        _wake.notify_all();
        if (_thread.joinable()) _thread.join();
    }

    void Post(std::function<std::function<void()>()> job) {
        {
            const std::lock_guard guard(_lock);
            _jobs.push_back(std::move(job));
            if (!_thread.joinable()) _thread = std::thread([this] { Work(); });
        }
        _wake.notify_one();
    }

private:
    void Work() {
        std::unique_lock guard(_lock);
        while (true) {
            _wake.wait(guard, [this] { return _ending || !_jobs.empty(); });
            if (_ending) return;
            auto job = std::move(_jobs.front());
            _jobs.pop_front();
            guard.unlock();
            Loop::Post(job());
            job = nullptr;
            guard.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _wake;
    std::deque<std::function<std::function<void()>()>> _jobs;
    bool _ending = false;
    std::thread _thread;
};

}  // namespace

void PostToWorker(std::function<std::function<void()>()> work) {
    static Worker worker;
    worker.Post(std::move(work));
}
