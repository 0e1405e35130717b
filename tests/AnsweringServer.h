#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

// A small web server for one test, on a port of its own.
class AnsweringServer {
public:
    struct Request {
        std::string method, path, body;
    };
    // Answers a request's body, or a status from 400 on as "404".
    using Answer = std::function<std::string(const Request&)>;

    explicit AnsweringServer(Answer answer) : answer(std::move(answer)) {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 64) != 0)
            abort();
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = Text("http://127.0.0.1:{0}", ntohs(address.sin_port));
        thread = std::thread([this] { Serve(); });
    }
    ~AnsweringServer() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }
    std::string url;
    std::atomic<size_t> mostAtOnce = SIZE_MAX;  // bytes of a body, then the connection breaks

private:
    void Serve() {
        for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0; close(connection)) {
            std::string text;
            char part[4096];
            auto receive = [&] {
                ssize_t count = read(connection, part, sizeof part);
                if (count > 0) text.append(part, static_cast<size_t>(count));
                return count > 0;
            };
            while (text.find("\r\n\r\n") == text.npos && receive()) continue;
            size_t head = text.find("\r\n\r\n") + 4, length = text.find("Content-Length: ");
            size_t size = length < head ? std::stoul(text.substr(length + 16)) : 0;
            while (text.size() < head + size && receive()) continue;

            size_t path = text.find(' ') + 1;
            Request request{text.substr(0, path - 1), text.substr(path, text.find(' ', path) - path),
                            text.substr(head)};
            std::string body = answer(request);
            bool isStatus = body.size() == 3 && body[0] == '4';
            std::string status = isStatus ? body : "200";
            if (size_t range = text.find("Range: bytes="); range < head && !isStatus) {
                body.erase(0, std::stoul(text.substr(range + 13)));
                status = "206";
            }
            std::string reply = Text("HTTP/1.1 {0} X\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}",
                                     status, body.size(), body.substr(0, mostAtOnce));
            (void)!send(connection, reply.data(), reply.size(), MSG_NOSIGNAL);
        }
    }

    Answer answer;
    int listener;
    std::thread thread;
};

}  // namespace vobrk
