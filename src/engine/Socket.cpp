/*
 * Runs WebSocket connections on one network thread while the game stays on its main loop.
 * Socket::Open parses the address and returns a NetworkSocket, which posts its calls to the
 * Connection on that thread. The Connection looks up the host, connects, shakes hands and then
 * reads, and sends frames and the closing back through Loop::Post. Its changing state needs no
 * lock, since it belongs to the network thread; the exceptions are _undelivered, which is atomic,
 * and _isForgotten, which belongs to the main loop.
 */
#include "engine/Socket.h"

#include <atomic>
#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <chrono>
#include <deque>
#include <future>
#include <thread>

#include "engine/Loop.h"

namespace {
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using tcp = asio::ip::tcp;
using beast::error_code;

Socket::Opener openerForTest;

// ---- the thread on which all connections live

class NetworkThread {
public:
    asio::io_context io;
    asio::ssl::context tls{asio::ssl::context::tls_client};

    static NetworkThread& Get() {
        // Never destroyed, since a name look-up that hangs would hold up the program's end. The thread itself ends.
        static NetworkThread& network = *new NetworkThread;
        // A static of its own, so that its destructor calls End at the program's exit although
        // `network` is never deleted.
        static const struct Ending {
            ~Ending() { network.End(); }
        } ending;
        return network;
    }

private:
    NetworkThread() {
        tls.set_verify_mode(asio::ssl::verify_peer);
        _thread = std::thread([this] {
            // Posted work waits for io.run, so no handshake begins before the certificates are in.
            tls.set_default_verify_paths();  // reads so many certificates that a frame would stumble over it
            io.run();
            _ended.set_value();
        });
    }

    // Farewells still on their way get their time.
    void End() {
        // Without the guard, io.run returns by itself once the last connection has nothing left to
        // do. If that takes longer than PoliteSeconds, stop cuts it short, and the join cannot
        // wait for it for ever.
        _work.reset();
        _ended.get_future().wait_for(std::chrono::duration<double>(Socket::PoliteSeconds));
        io.stop();
        _thread.join();
    }

    asio::executor_work_guard<asio::io_context::executor_type> _work = asio::make_work_guard(io);
    std::promise<void> _ended;
    std::thread _thread;
};

// ---- addresses

struct Address {
    bool isSecure = false;
    std::string host, port, target;
};

// What is no WebSocket address has no host.
Address Parse(std::string_view text) {
    // The cast matters: where char is signed, a byte above 0x7f would be negative and count as a
    // control character.
    for (const char sign : text)
        if (uint8_t(sign) <= ' ' || sign == 0x7f) return {};
    Address address;
    if (text.starts_with("wss://")) {
        address.isSecure = true;
        text.remove_prefix(6);
    } else if (text.starts_with("ws://")) {
        text.remove_prefix(5);
    } else {
        return {};
    }
    const size_t authorityEnd = std::min(text.find_first_of("/?"), text.size());
    std::string_view authority = text.substr(0, authorityEnd);
    address.target = text.substr(authorityEnd);
    if (!address.target.starts_with('/')) address.target.insert(0, "/");

    const size_t colon = authority.rfind(':');
    const bool hasPort = colon != authority.npos && authority.find(']', colon) == authority.npos;  // not within [::1]
    address.port = hasPort ? std::string(authority.substr(colon + 1)) : address.isSecure ? "443" : "80";
    if (hasPort) authority = authority.substr(0, colon);
    if (authority.starts_with('[') && authority.ends_with(']')) authority = authority.substr(1, authority.size() - 2);
    address.host = authority;
    return address;
}

// ---- one connection

// Its functions run on the network thread, except those that say otherwise.
template <class Stream>
class Connection : public std::enable_shared_from_this<Connection<Stream>> {
public:
    Connection(Address address, Socket::Reports reports, auto&... streamArguments)
        : _address(std::move(address)),
          _reports(std::move(reports)),
          _stream(NetworkThread::Get().io, streamArguments...),
          _resolver(_stream.get_executor()),
          _deadline(_stream.get_executor()) {}

    void Begin(double secondsToFirstFrame) {
        if (_address.host.empty()) return End(Socket::Broken, "not a WebSocket address");
        // One deadline covers the look-up, the connection, the handshakes and the wait for the
        // first frame.
        EndAfter(secondsToFirstFrame);
        _resolver.async_resolve(_address.host, _address.port, Then(&Connection::Connect));
    }

    void Send(std::string frame) {
        if (_isClosing) return;
        _outgoing.push_back(std::move(frame));
        // Beast allows one write at a time. The front of the queue is the one on its way, so only
        // a frame that finds the queue empty starts writing; HandleWritten takes up the rest.
        if (_outgoing.size() == 1) Write();
    }

    void SendLast(std::string frame) {
        if (!_isOpen) return Drop();
        Send(std::move(frame));
        // Set after Send, which turns frames away once this is true. Reading goes on, so an answer
        // still arrives until the server closes or the deadline strikes.
        _isClosing = true;
        EndAfter(Socket::PoliteSeconds);
    }

    void Close() {
        if (!_isOpen) return Drop();
        if (_isClosing) return;
        _isClosing = _closesAfterWrites = true;
        EndAfter(Socket::PoliteSeconds);
        // Frames still in the queue go out first; HandleWritten then sends the close frame.
        if (_outgoing.empty()) SendCloseFrame();
    }

    void Drop() { End(Socket::Broken, "dropped"); }

    // Main loop: whoever listened is gone.
    void Forget() { _isForgotten = true; }

private:
    // Every step either fails, which ends the connection, or goes on with its result.
    template <class... Result>
    auto Then(void (Connection::*next)(Result...)) {
        // The handler holds a shared_ptr, so the connection lives as long as a step is under way.
        return [self = this->shared_from_this(), next](error_code error, Result... result) {
            // Steps that End has cancelled still call their handlers, which must not go on or
            // report a second failure.
            if (self->_hasEnded) return;
            if (error) return self->Fail(error);
            ((*self).*next)(result...);
        };
    }

    void Connect(tcp::resolver::results_type found) {
        beast::get_lowest_layer(_stream).async_connect(found, Then(&Connection::HandleConnected));
    }

    void HandleConnected(tcp::endpoint) {
        // Turns off Nagle's algorithm, so small frames are not held back to be sent together.
        beast::get_lowest_layer(_stream).socket().set_option(tcp::no_delay(true));
        if constexpr (IsSecure) {
            auto& secure = _stream.next_layer();
            // Tells the server which host is wanted before it picks its certificate. The callback
            // below then checks that the certificate is for this host, which verify_peer alone
            // does not.
            SSL_set_tlsext_host_name(secure.native_handle(), _address.host.c_str());
            secure.set_verify_callback(asio::ssl::host_name_verification(_address.host));
            secure.async_handshake(asio::ssl::stream_base::client, Then(&Connection::ShakeHands));
        } else {
            ShakeHands();
        }
    }

    void ShakeHands() {
        // Parse took the brackets off an IPv6 address; the Host header needs them back, as in
        // "[::1]:8080".
        const bool isV6 = _address.host.find(':') != std::string::npos;
        const std::string host = (isV6 ? "[" + _address.host + "]" : _address.host) + ":" + _address.port;
        _stream.async_handshake(host, _address.target, Then(&Connection::HandleOpen));
    }

    void HandleOpen() {
        _isOpen = true;
        _stream.binary(true);
        _stream.read_message_max(LargestFrame);
        Read();
    }

    // There is always a read on its way: it also answers the server's control pings. Only when the game is far behind
    // with what has come, the server has to wait.
    void Read() { _stream.async_read(_incoming, Then(&Connection::HandleFrame)); }

    void HandleFrame(size_t size) {
        // The first frame ends the opening deadline. While closing, the same timer already counts
        // the farewell and must run on.
        if (!std::exchange(_hasReceived, true) && !_isClosing) _deadline.cancel();
        size += FrameOverhead;
        // Judges the very sum that this addition made, since the main loop may lower the counter
        // at the same time. A frame of 1000 bytes counts as 1256.
        const bool isFull = (_undelivered += size) >= MostUndelivered;
        Report([this, size, frame = beast::buffers_to_string(_incoming.data())](auto& reports) {
            Deliver(size);
            reports.received(frame);
        });
        // The report has its own copy of the bytes, so the buffer is free for the next read.
        _incoming.clear();
        if (!isFull) Read();
    }

    // Main loop. Nothing is added while the reading rests, so one frame alone ends the rest.
    void Deliver(size_t size) {
        const size_t left = _undelivered -= size;
        // Only the delivery that crosses the limit resumes reading. With 8389000 waiting, a frame
        // of 1000 leaves 8388000, below the limit of 8388608, and starts the read; the one after
        // it began below the limit and returns. Two reads at once, which Beast forbids, would
        // follow otherwise.
        if (left >= MostUndelivered || left + size < MostUndelivered) return;
        // Deliver runs on the main loop, but the stream may only be touched on the network thread.
        asio::post(NetworkThread::Get().io, [self = this->shared_from_this()] {
            if (!self->_hasEnded) self->Read();
        });
    }

    void Write() { _stream.async_write(asio::buffer(_outgoing.front()), Then(&Connection::HandleWritten)); }

    void HandleWritten(size_t) {
        // The write only pointed at this string, so it had to stay in the queue until now. Frames
        // added behind it meanwhile do not move it, as a deque keeps its elements in place.
        _outgoing.pop_front();
        if (!_outgoing.empty()) return Write();
        if (_closesAfterWrites) SendCloseFrame();
    }

    void SendCloseFrame() {
        // The handler does nothing but keep the connection alive. That the closing is done shows
        // in the pending read, which fails and leads to Fail.
        _stream.async_close(websocket::close_code::normal, [self = this->shared_from_this()](error_code) {});
    }

    void EndAfter(double seconds) {
        // Setting a new time cancels the earlier wait, whose handler then gets an error and does
        // nothing. So the farewell's deadline replaces the opening one.
        _deadline.expires_after(std::chrono::microseconds(int64_t(seconds * 1e6)));
        _deadline.async_wait([self = this->shared_from_this()](error_code error) {
            if (!error) self->End(Socket::Broken, "no answer in time");
        });
    }

    void Fail(error_code error) {
        // The server's own code and reason come first. A close frame without a code becomes
        // NoCode, and any other failure Broken.
        const websocket::close_reason& said = _stream.reason();
        if (said) return End(said.code, std::string(said.reason.c_str()));
        End(error == websocket::error::closed ? Socket::NoCode : Socket::Broken, error.message());
    }

    void End(int code, const std::string& reason) {
        // A failure, the deadline and Drop can all lead here; only the first is reported, so
        // `closed` is called at most once.
        if (std::exchange(_hasEnded, true)) return;
        _resolver.cancel();
        _deadline.cancel();
        // Pending operations now finish with an error, and their handlers let go of the
        // connection.
        beast::get_lowest_layer(_stream).close();
        Report([code, reason](auto& reports) { reports.closed(code, reason); });
    }

    template <class Call>
    void Report(Call call) {
        Loop::Post([self = this->shared_from_this(), call = std::move(call)] {
            // Asked only when the report runs, on the loop where Forget sets it, so a report
            // already on its way is dropped as well.
            if (!self->_isForgotten) call(self->_reports);
        });
    }

    static constexpr bool IsSecure = !std::is_same_v<Stream, beast::tcp_stream>;
    static constexpr size_t LargestFrame = 4 << 20, MostUndelivered = 8 << 20;  // bytes
    static constexpr size_t FrameOverhead = 256;                                // what waiting takes beside the bytes

    const Address _address;
    const Socket::Reports _reports;
    websocket::stream<Stream> _stream;
    tcp::resolver _resolver;
    asio::steady_timer _deadline;
    beast::flat_buffer _incoming;
    // The front is being written and must neither move nor change.
    std::deque<std::string> _outgoing;
    bool _isOpen = false, _hasReceived = false, _isClosing = false, _closesAfterWrites = false, _hasEnded = false;
    std::atomic<size_t> _undelivered = 0;  // bytes on their way to the main loop
    bool _isForgotten = false;             // main loop
};

// ---- what the game holds of it

template <class Stream>
class NetworkSocket final : public Socket {
public:
    NetworkSocket(std::shared_ptr<Connection<Stream>> connection, double secondsToFirstFrame)
        : _connection(std::move(connection)) {
        Do([secondsToFirstFrame](auto& it) { it.Begin(secondsToFirstFrame); });
    }
    ~NetworkSocket() override {
        _connection->Forget();
        // After Close or SendLast the connection finishes its farewell without a listener;
        // otherwise it is cut off at once.
        if (!_isEnding) Do([](auto& it) { it.Drop(); });
    }

    void Send(std::string frame) override {
        Do([frame = std::move(frame)](auto& it) mutable { it.Send(std::move(frame)); });
    }
    void SendLast(std::string frame) override {
        _isEnding = true;
        Do([frame = std::move(frame)](auto& it) mutable { it.SendLast(std::move(frame)); });
    }
    void Close() override {
        _isEnding = true;
        Do([](auto& it) { it.Close(); });
    }

private:
    template <class Call>
    void Do(Call call) {
        // The call holds its own shared_ptr, so the connection is still there when the
        // NetworkSocket is gone before the call runs.
        asio::post(NetworkThread::Get().io,
                   [connection = _connection, call = std::move(call)]() mutable { call(*connection); });
    }

    std::shared_ptr<Connection<Stream>> _connection;
    bool _isEnding = false;
};

template <class Stream>
std::unique_ptr<Socket> Make(Address address, double seconds, Socket::Reports reports, auto&... streamArguments) {
    auto connection = std::make_shared<Connection<Stream>>(std::move(address), std::move(reports), streamArguments...);
    return std::make_unique<NetworkSocket<Stream>>(std::move(connection), seconds);
}
}  // namespace

std::unique_ptr<Socket> Socket::Open(const std::string& address, double secondsToFirstFrame, Reports reports) {
    if (openerForTest) return openerForTest(address, std::move(reports));
    Address parsed = Parse(address);
    // An address that Parse turned away comes back as not secure and takes this way too; Begin
    // then reports it through `closed`, so the caller still gets a socket.
    if (!parsed.isSecure) return Make<beast::tcp_stream>(std::move(parsed), secondsToFirstFrame, std::move(reports));
    return Make<beast::ssl_stream<beast::tcp_stream>>(std::move(parsed), secondsToFirstFrame, std::move(reports),
                                                      NetworkThread::Get().tls);
}

void Socket::SetOpenerForTest(Opener opener) { openerForTest = std::move(opener); }
