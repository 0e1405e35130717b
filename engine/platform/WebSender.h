#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

namespace vobrk {

struct WebRequest {
    std::string url;                        // http or https; nothing else is sent
    std::optional<std::string> body = {};   // with one it is a POST
    std::vector<std::string> headers = {};  // "Name: value"
    double timeoutSeconds = 60;
};

struct WebAnswer {
    int status = 0;  // 0: there was no answer, and `error` says why
    std::string body;
    std::string error;
    bool IsSuccess() const { return status >= 200 && status < 300; }
};

// Sends requests one after another on a thread of its own and hands each answer over on
// the main thread. Whoever must not wait behind others makes a sender of their own.
class WebSender {
public:
    using Then = std::function<void(const WebAnswer&)>;

    static WebSender& Default();

    WebSender() = default;
    ~WebSender();  // breaks off what is under way; its answer never comes
    WebSender(const WebSender&) = delete;

    void Send(WebRequest request, Then then);

private:
    void Run();
    WebAnswer Ask(const WebRequest& request) const;

    struct Waiting {
        WebRequest request;
        Then then;
    };
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<Waiting> queue;
    std::atomic<bool> isStopping = false;
    std::thread thread;
};

}  // namespace vobrk
