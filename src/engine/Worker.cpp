/*
 * Runs posted jobs one after another on a second thread and hands what each returns to the main
 * loop. `_lock` guards the queue and both flags but is free while a job runs, so that posting
 * needn't wait for the job to finish.
 */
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
            // Work checks this before the queue: jobs still waiting are dropped, and only the
            // running one is waited for.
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

    void EndWork() {
        std::unique_lock guard(_lock);
        _jobs.clear();
        // A job mustn't call this, as it would wait for its own end.
        _rested.wait(guard, [this] { return !_isWorking; });
    }

private:
    void Work() {
        std::unique_lock guard(_lock);
        while (true) {
            _wake.wait(guard, [this] { return _ending || !_jobs.empty(); });
            if (_ending) return;
            auto job = std::move(_jobs.front());
            _jobs.pop_front();
            _isWorking = true;
            guard.unlock();
            // Nothing is caught here, so a job that throws ends the program.
            Loop::Post(job());
            // Frees the job's captures before `_isWorking` falls, so that they are gone when
            // EndWork returns.
            job = nullptr;
            guard.lock();
            _isWorking = false;
            _rested.notify_all();
        }
    }

    std::mutex _lock;
    std::condition_variable _wake, _rested;
    std::deque<std::function<std::function<void()>()>> _jobs;
    bool _isWorking = false, _ending = false;
    std::thread _thread;
};

}  // namespace

static Worker& TheWorker() {
    static Worker worker;
    return worker;
}

void PostToWorker(std::function<std::function<void()>()> work) { TheWorker().Post(std::move(work)); }
void EndWork() { TheWorker().EndWork(); }
