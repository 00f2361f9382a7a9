#pragma once
// Tasks: work that waits in the middle, written top to bottom.
//
//     Task<> Door::Open() {                       // a member function, its parameters by value
//         _sound.Play("creak");
//         co_await Wait(0.5f);
//         _picture.Show("open");
//     }
//     Run(Open());                                // inside a component
//
// A task runs at once to its first wait. It ends, wherever it stands, when the component that runs it is
// switched off or destroyed; its local variables are cleaned up then, so a `Busy::Hold` lets go by itself.
// An awaited task belongs to whoever awaits it. An exception travels to the awaiting task; one that nobody
// takes ends the task with a line in the log.

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

template <class T = void>
class Task;
class TaskRun;

// Where a suspended task waits. Lives in the task's own memory, so it must end its waiting when destroyed.
struct Waiting {
    std::coroutine_handle<> handle;
    TaskRun* run = nullptr;

    template <class Promise>
    void Hold(std::coroutine_handle<Promise> h) {
        handle = h;
        run = h.promise().run;
    }
    void Resume();  // goes on with the task, here and now
};

class TaskPromise {
public:
    TaskRun* run = nullptr;
    std::coroutine_handle<> continuation;
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    struct Final {
        bool await_ready() noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> self) noexcept {
            const auto next = self.promise().continuation;
            return next ? next : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
};

template <class T>
struct TaskResult : TaskPromise {
    std::optional<T> value;
    void return_value(T v) { value.emplace(std::move(v)); }
    T Take() {
        if (error) std::rethrow_exception(error);
        return std::move(*value);
    }
};

template <>
struct TaskResult<void> : TaskPromise {
    void return_void() {}
    void Take() {
        if (error) std::rethrow_exception(error);
    }
};

template <class T>
class [[nodiscard]] Task {
public:
    struct promise_type : TaskResult<T> {
        Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    };

    Task() = default;
    Task(Task&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Task() {
        if (_handle) _handle.destroy();
    }

    // Awaiting a task starts it; the waiting one goes on when it has ended.
    struct Awaiter {
        std::coroutine_handle<promise_type> child;
        bool await_ready() { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> parent) {
            child.promise().continuation = parent;
            child.promise().run = parent.promise().run;
            return child;
        }
        T await_resume() { return child.promise().Take(); }
    };
    Awaiter operator co_await() && { return {_handle}; }

private:
    friend class TaskRun;
    explicit Task(std::coroutine_handle<promise_type> handle) : _handle(handle) {}

    std::coroutine_handle<promise_type> _handle;
};

// One started task together with everything it awaits.
class TaskRun : public std::enable_shared_from_this<TaskRun> {
public:
    explicit TaskRun(Task<> task) : _task(std::move(task)) {}

    void Start();
    void Resume(std::coroutine_handle<> handle);
    // Ends the task where it stands; one that is running right now ends at its next wait.
    void Cancel();
    bool HasEnded() const { return !_task._handle; }

private:
    void EndIfDone();

    Task<> _task;
    int _depth = 0;
    bool _cancelled = false;
};

inline void Waiting::Resume() { run->Resume(handle); }

// ---- what a task can wait for

// Base of the timed waits: the loop resumes them when they are due.
class TimedWait {
public:
    enum class Kind { GameTime, RealTime, NextFrame, EndOfFrame, Condition };

    explicit TimedWait(Kind kind, double seconds = 0) : _kind(kind), _seconds(seconds) {}
    explicit TimedWait(std::function<bool()> condition) : _kind(Kind::Condition), _condition(std::move(condition)) {}
    TimedWait(TimedWait&&) = default;
    ~TimedWait();

    bool await_ready() { return _condition && _condition(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        _waiting.Hold(handle);
        Enlist();
    }
    void await_resume() {
        if (_error) std::rethrow_exception(_error);
    }

    // Resumes all whose moment has come; `endOfFrame` takes the EndOfFrame ones, else all others.
    static void ResumeDue(bool endOfFrame);

private:
    void Enlist();
    bool IsDue();

    Kind _kind;
    double _seconds = 0;
    double _due = 0;
    uint64_t _frame = 0;
    std::function<bool()> _condition;
    std::exception_ptr _error;  // of the condition, for the task to take
    Waiting _waiting;
    bool _enlisted = false;
};

inline TimedWait Wait(double seconds) { return TimedWait(TimedWait::Kind::GameTime, seconds); }
inline TimedWait WaitReal(double seconds) { return TimedWait(TimedWait::Kind::RealTime, seconds); }
inline TimedWait NextFrame() { return TimedWait(TimedWait::Kind::NextFrame); }
inline TimedWait EndOfFrame() { return TimedWait(TimedWait::Kind::EndOfFrame); }
// Looks at the condition once a frame.
inline TimedWait Until(std::function<bool()> condition) { return TimedWait(std::move(condition)); }

// A value that arrives later, from a callback. Copies share it; one task at a time may wait for it, and it
// goes on inside the call of Set.
template <class T>
class Completion {
    struct State {
        std::optional<T> value;
        Waiting* waiting = nullptr;
    };

public:
    class Awaiter {
    public:
        explicit Awaiter(std::shared_ptr<State> state) : _state(std::move(state)) {}
        Awaiter(const Awaiter&) = delete;
        ~Awaiter() {
            if (_state->waiting == &_waiting) _state->waiting = nullptr;
        }
        bool await_ready() { return _state->value.has_value(); }
        template <class P>
        void await_suspend(std::coroutine_handle<P> handle) {
            _waiting.Hold(handle);
            _state->waiting = &_waiting;
        }
        T await_resume() { return *_state->value; }

    private:
        std::shared_ptr<State> _state;
        Waiting _waiting;
    };

    bool IsSet() const { return _state->value.has_value(); }
    void Set(T value) const {
        const auto state = _state;  // the resumed task may destroy this Completion
        if (state->value) return;
        state->value.emplace(std::move(value));
        if (Waiting* waiting = std::exchange(state->waiting, nullptr)) waiting->Resume();
    }

    Awaiter operator co_await() const { return Awaiter(_state); }

private:
    std::shared_ptr<State> _state = std::make_shared<State>();
};

// What a task gives, or nothing when it takes longer. It ends then, wherever it stands.
template <class T>
Task<> GiveTo(Completion<T> end, Task<T> task) {
    end.Set(co_await std::move(task));
}
template <class T>
Task<> GiveNothingTo(Completion<T> end, double seconds) {
    co_await WaitReal(seconds);
    end.Set(T());
}
template <class T>
Task<T> Within(double seconds, Task<T> task) {
    const Completion<T> end;
    const auto alarm = std::make_shared<TaskRun>(GiveNothingTo(end, seconds));
    const auto work = std::make_shared<TaskRun>(GiveTo(end, std::move(task)));
    alarm->Start();
    work->Start();
    T given = co_await end;
    alarm->Cancel();
    work->Cancel();
    co_return given;
}

// "A request of this kind is on its way": `if (_busy) co_return; auto hold = _busy.Take();`
class Busy {
public:
    class Hold {
    public:
        explicit Hold(std::shared_ptr<int> count) : _count(std::move(count)) { ++*_count; }
        Hold(Hold&& other) noexcept : _count(std::move(other._count)) {}
        ~Hold() {
            if (_count) --*_count;
        }

    private:
        std::shared_ptr<int> _count;
    };

    [[nodiscard]] Hold Take() { return Hold(_count); }
    explicit operator bool() const { return *_count > 0; }

private:
    std::shared_ptr<int> _count = std::make_shared<int>(0);
};
