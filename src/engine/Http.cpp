/*
 * Runs web requests on one background thread with curl's multi interface and hands each answer
 * back to the main loop. `Send` puts an `Exchange` in the thread's queue and waits for its `done`;
 * the thread prepares it, drives it, judges the result and posts the completion. The exchange is
 * shared by both sides, so it lives until the last of them lets go. Only `_new`, under its lock,
 * and the atomic flags are touched from both sides while a request runs.
 */
#include "engine/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/Loop.h"
#include "engine/Utf8.h"
#include "engine/Value.h"

namespace {
Http::Answerer answererForTest;

// One request on its way.
struct Exchange {
    HttpRequest request;
    HttpResponse response;
    std::atomic<bool> isCancelled = false;
    Completion<HttpResponse> done;  // main loop

    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    char errorText[CURL_ERROR_SIZE] = "";

    ~Exchange() {
        // Both calls accept null, as an exchange that ends before `Prepare` has neither list nor
        // handle.
        curl_slist_free_all(headers);
        curl_easy_cleanup(handle);
    }
};
using ExchangePtr = std::shared_ptr<Exchange>;

// An answer that does not end, or is unpacked to a mountain, counts as damaged.
size_t TakeBody(char* bytes, size_t, size_t size, void* exchange) {
    constexpr size_t Largest = 2 << 20;  // a frame has to read it
    std::string& body = static_cast<Exchange*>(exchange)->response.body;
    if (body.size() + size > Largest) {
        body.clear();
        // Taking fewer bytes than were offered makes curl stop with `CURLE_WRITE_ERROR`, which
        // `Judge` turns into a `DataError`. The size is counted after unpacking.
        return 0;
    }
    body.append(bytes, size);
    return size;
}

void Prepare(Exchange& exchange) {
    const HttpRequest& request = exchange.request;
    CURL* handle = exchange.handle = curl_easy_init();
    for (auto& [name, value] : request.headers)
        exchange.headers = curl_slist_append(exchange.headers, (name + ": " + value).c_str());
    exchange.headers = curl_slist_append(exchange.headers, "Expect:");  // no waiting before a long body

    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    // This changes only the method's word; whether a body is sent is decided by the fields set
    // further down.
    curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, exchange.headers);
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    // The limit covers the whole transfer, not just the connecting. Curl takes 0, the default of
    // `HttpRequest::seconds`, as no limit.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // a name look-up that hangs does not hold up the program's end
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, exchange.errorText);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, TakeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &exchange);
    if (request.method == "GET") {
        // The library leaves the Authorization header out when a redirection leads to another host. A body has no such
        // protection, and ours hold tokens and passwords: those requests follow none.
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 10L);
    } else {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        // Curl keeps this pointer and makes no copy, so the body must stay unchanged and in place
        // until the transfer is over. The size given above lets it hold zero bytes.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.c_str());
        // On a kept connection that breaks, curl sends everything once more, and a purchase would be paid twice.
        curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, 1L);
    }
}

void Judge(Exchange& exchange, CURLcode result) {
    HttpResponse& response = exchange.response;
    long status = 0;
    // Stays 0 when no answer came. A transfer that broke off midway can have status 200 and still
    // be an error, so `outcome` decides, not `status`.
    curl_easy_getinfo(exchange.handle, CURLINFO_RESPONSE_CODE, &status);
    response.status = int(status);
    if (result != CURLE_OK) {
        const bool undecodable = result == CURLE_BAD_CONTENT_ENCODING || result == CURLE_WRITE_ERROR;
        response.outcome = undecodable ? HttpResponse::Outcome::DataError : HttpResponse::Outcome::ConnectionError;
        // Curl does not fill the buffer for every error; the general text stands in then.
        response.error = *exchange.errorText ? exchange.errorText : curl_easy_strerror(result);
    } else if (status < 200 || status > 299) {
        response.outcome = HttpResponse::Outcome::ProtocolError;
        response.error = "HTTP status " + std::to_string(status);
    } else {
        response.outcome = HttpResponse::Outcome::Success;
    }
}

// The thread on which all requests run.
class HttpThread {
public:
    static HttpThread& Get() {
        static HttpThread thread;
        return thread;
    }

    void Begin(ExchangePtr exchange) {
        {
            const std::lock_guard guard(_lock);
            _new.push_back(std::move(exchange));
        }
        Wake();
    }
    // One of the few calls that curl allows on a multi handle from another thread. The rest of the
    // work on it stays with the thread itself until that has been joined.
    void Wake() { curl_multi_wakeup(_multi); }

private:
    HttpThread() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        _thread = std::thread([this] { Work(); });
    }
    ~HttpThread() {
        // The order matters: the flag before the wake-up, or the thread could go back to waiting;
        // the join before `_running` is touched; and the handles out of `_multi` before their
        // exchanges are destroyed.
        _isEnding = true;
        Wake();
        _thread.join();
        for (auto& exchange : _running) curl_multi_remove_handle(_multi, exchange->handle);
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    void Work() {
        while (!_isEnding) {
            // New requests are taken before cancelled ones are dropped, so one given up while
            // still in the queue has a handle that can be removed.
            TakeNew();
            DropCancelled();
            int running = 0;
            curl_multi_perform(_multi, &running);
            FinishDone();
            // Sleeps until there is traffic, a timeout of curl's, a wake-up or one second has
            // passed. A wake-up sent before the call is not lost: it makes this return at once.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }

    void TakeNew() {
        std::vector<ExchangePtr> taken;
        {
            const std::lock_guard guard(_lock);
            // Swapping keeps the lock short, so `Begin` does not wait while handles are being
            // prepared.
            taken.swap(_new);
        }
        for (auto& exchange : taken) {
            Prepare(*exchange);
            curl_multi_add_handle(_multi, exchange->handle);
            _running.push_back(std::move(exchange));
        }
    }

    void DropCancelled() {
        std::erase_if(_running, [this](const ExchangePtr& exchange) {
            if (!exchange->isCancelled) return false;
            curl_multi_remove_handle(_multi, exchange->handle);
            return true;
        });
    }

    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const auto found = std::ranges::find(_running, message->easy_handle, &Exchange::handle);
            // A share of its own, since the erasing below would otherwise destroy the exchange
            // while it is still needed. The message is read before the handle is removed, because
            // curl may discard it then.
            const ExchangePtr exchange = *found;
            Judge(*exchange, message->data.result);
            curl_multi_remove_handle(_multi, exchange->handle);
            _running.erase(found);
            // The completion belongs to the main loop, so it is set there. The captured share
            // keeps the exchange alive until then, even if the waiting task has ended.
            Loop::Post([exchange] { exchange->done.Set(std::move(exchange->response)); });
        }
    }

    CURLM* _multi;
    std::vector<ExchangePtr> _running;  // this thread's own
    std::mutex _lock;
    std::vector<ExchangePtr> _new;
    std::atomic<bool> _isEnding = false;
    // Declared last and started last, so the members that `Work` uses exist before it runs.
    std::thread _thread;
};

// Gives the request up when the task that waits for it ends.
struct Waiter {
    ExchangePtr exchange;
    ~Waiter() {
        if (exchange->done.IsSet()) return;
        exchange->isCancelled = true;
        // Without this the thread might notice the flag only when its poll runs out, up to a
        // second later.
        HttpThread::Get().Wake();
    }
};

// One would end a header and begin another.
bool HasControlCharacters(const HttpHeaders& headers) {
    // The cast matters where `char` is signed: the bytes of "é", 0xC3 and 0xA9, would be negative
    // there and count as control characters.
    const auto isControl = [](char sign) { return (uint8_t(sign) < ' ' && sign != '\t') || sign == 0x7f; };
    return std::ranges::any_of(headers, [&](auto& header) {
        return std::ranges::any_of(header.first, isControl) || std::ranges::any_of(header.second, isControl);
    });
}
}  // namespace

Task<HttpResponse> Http::Send(HttpRequest request) {
    if (HasControlCharacters(request.headers))
        co_return HttpResponse{.outcome = HttpResponse::Outcome::DataError,
                               .error = "a header holds control characters"};
    if (answererForTest) co_return co_await answererForTest(request);

    // Lives in the coroutine's frame, so destroying the suspended task runs its destructor and
    // cancels the request.
    const Waiter waiter{std::make_shared<Exchange>(std::move(request))};
    HttpThread::Get().Begin(waiter.exchange);
    co_return co_await waiter.exchange->done;
}

std::string Http::WithScheme(const std::string& address, std::string_view from, std::string_view to) {
    const std::string scheme = Utf8::LowerCase(std::string_view(address).substr(0, address.find("://")));
    const bool isSecure = scheme == std::string(from) + "s";
    if (scheme.size() == address.size() || (scheme != from && !isSecure)) return address;
    return std::string(to) + (isSecure ? "s" : "") + address.substr(scheme.size());
}

Value HttpResponse::ReadJson() const {
    try {
        return Json::Read(body);
    } catch (const BadValue&) {
        return {};
    }
}

void Http::SetAnswererForTest(Answerer answerer) { answererForTest = std::move(answerer); }
