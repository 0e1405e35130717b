#include "engine/platform/WebSender.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"

using namespace vobrk;
using testing::HasSubstr;

namespace {

// Answers each connection with the next of its answers and keeps what was asked. An empty answer never comes.
class Server {
public:
    explicit Server(std::vector<std::string> answers) {
        listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 8) != 0)
            abort();
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = Text("http://127.0.0.1:{0}/", ntohs(address.sin_port));
        thread = std::thread([this, answers] { Serve(answers); });
    }
    ~Server() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        for (int connection : connections) close(connection);
        close(listener);
    }
    std::string url;
    std::vector<std::string> asked;  // to be read once all answers are there

private:
    void Serve(const std::vector<std::string>& answers) {
        for (auto& answer : answers) {
            int connection = accept(listener, nullptr, nullptr);
            if (connection < 0) return;
            connections.push_back(connection);
            std::string request(4096, 0);
            request.resize(static_cast<size_t>(std::max<ssize_t>(0, read(connection, request.data(), 4096))));
            asked.push_back(request);
            if (answer.empty()) continue;
            std::string text = answer + "\r\nConnection: close\r\n\r\nbody";
            (void)!write(connection, text.data(), text.size());
            shutdown(connection, SHUT_WR);
        }
    }
    int listener;
    std::vector<int> connections;
    std::thread thread;
};

std::vector<WebAnswer> Ask(const std::vector<WebRequest>& requests) {
    WebSender sender;
    std::vector<WebAnswer> answers;
    for (auto& request : requests) {
        sender.Send(request, [&](const WebAnswer& answer) {
            EXPECT_TRUE(MainThread::IsMain());
            answers.push_back(answer);
        });
    }
    while (answers.size() < requests.size()) {
        usleep(1000);
        MainThread::Drain();
    }
    return answers;
}

TEST(WebSenderTest, SendsInOrderAndAnswersOnTheMainThread) {
    MainThread::ClaimForThisThread();
    Server server({"HTTP/1.1 200 OK\r\nContent-Length: 4", "HTTP/1.1 404 Not Found\r\nContent-Length: 4"});
    auto answers = Ask({{server.url + "a?b=1", {}, {}, 5}, {server.url, "x=1&y=2", {"Token: t"}, 5}});
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_TRUE(answers[0].IsSuccess());
    EXPECT_EQ(answers[0].body, "body");
    EXPECT_EQ(answers[1].status, 404);
    EXPECT_THAT(server.asked[0], HasSubstr("GET /a?b=1 HTTP"));
    EXPECT_THAT(server.asked[1], HasSubstr("POST / HTTP"));
    EXPECT_THAT(server.asked[1], HasSubstr("Token: t\r\n"));
    EXPECT_THAT(server.asked[1], HasSubstr("\r\n\r\nx=1&y=2"));
}

TEST(WebSenderTest, GivesUpAndRefusesOtherProtocols) {
    MainThread::ClaimForThisThread();
    Server server({"", "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd"});
    auto answers =
        Ask({{server.url, {}, {}, 0.2}, {server.url, {}, {}, 5}, {"file:///etc/passwd", {}, {}, 5}});
    ASSERT_EQ(answers.size(), 3u);
    for (auto& answer : answers) {
        EXPECT_EQ(answer.status, 0);
        EXPECT_EQ(answer.body, "");
        EXPECT_NE(answer.error, "");
    }
}

TEST(WebSenderTest, GoesOnWhereAnAnswerBrokeOffAndTakesNoMoreThanWasAskedFor) {
    MainThread::ClaimForThisThread();
    Server server({"HTTP/1.1 200 OK\r\nContent-Length: 8",
                   "HTTP/1.1 206 Partial Content\r\nContent-Length: 4",
                   "HTTP/1.1 200 OK\r\nContent-Length: 4", "HTTP/1.1 200 OK\r\nContent-Length: 4"});
    auto answers = Ask({{.url = server.url},
                        {.url = server.url, .beginning = "some"},
                        {.url = server.url, .beginning = "some"},
                        {.url = server.url, .mostBytes = 3}});
    ASSERT_EQ(answers.size(), 4u);
    EXPECT_NE(answers[0].error, "");
    EXPECT_EQ(answers[0].body, "body");
    EXPECT_THAT(server.asked[1], HasSubstr("Range: bytes=4-\r\n"));
    EXPECT_EQ(answers[1].body, "somebody");
    EXPECT_EQ(answers[2].body, "body");  // the server knows only the whole
    EXPECT_NE(answers[3].error, "");
}

TEST(WebSenderTest, AsksAProxyForOtherMachinesAlone) {
    Server proxy({"HTTP/1.1 200 OK"}), here({"HTTP/1.1 200 OK", "HTTP/1.1 200 OK"});
    setenv("http_proxy", proxy.url.c_str(), 1);
    std::string byName = here.url;
    byName.replace(byName.find("127.0.0.1"), 9, "localhost");
    Ask({{.url = here.url}, {.url = byName}, {.url = "http://vobrk.example/board"}});
    unsetenv("http_proxy");
    EXPECT_EQ(here.asked.size(), 2u);
    EXPECT_THAT(proxy.asked, testing::ElementsAre(HasSubstr("GET http://vobrk.example/board")));
}

TEST(WebSenderTest, EndsAtOnceInTheMiddleOfARequest) {
    Server server({""});
    auto sender = std::make_unique<WebSender>();
    sender->Send({server.url, {}, {}, 60}, [](const WebAnswer&) { ADD_FAILURE(); });
    usleep(50000);
    auto before = std::chrono::steady_clock::now();
    sender.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(5));
    MainThread::Drain();
}

}  // namespace
