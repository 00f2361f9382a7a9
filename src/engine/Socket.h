#pragma once
// A WebSocket connection. It lives on the network thread, which answers the server's signs of life even while the
// game is busy loading; what it reports arrives in the main loop's inbox, in order.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Socket {
public:
    static constexpr int NoCode = 1005;  // closed by a frame that names no code
    static constexpr int Broken = 1006;  // closed without a close frame: the network's fault, or never connected

    struct Reports {
        std::function<void(std::string_view frame)> received;
        std::function<void(int code, const std::string& reason)> closed;  // once, and last
    };

    // Connects to a "ws://" or "wss://" address, whose certificate must be valid. Within these seconds the first
    // frame must have come, or the connection closes as Broken.
    static std::unique_ptr<Socket> Open(const std::string& address, double secondsToFirstFrame, Reports reports);

    // No report comes any more. What ends politely ends so behind the scenes, anything else at once.
    virtual ~Socket() = default;

    // None of these waits for the network.
    virtual void Send(std::string frame) = 0;
    // Both end the connection within `PoliteSeconds`: by a last frame that makes the server close, or by closing.
    virtual void SendLast(std::string frame) = 0;
    virtual void Close() = 0;
    static constexpr double PoliteSeconds = 2;

    // Tests put connections of their own in the network's place; an empty function gives it back.
    using Opener = std::function<std::unique_ptr<Socket>(const std::string& address, Reports reports)>;
    static void SetOpenerForTest(Opener opener);
};
