#include "service/WebServer.h"

#include <httplib.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <mutex>
#include <thread>

#include "engine/base/Hash.h"
#include "engine/base/Text.h"

namespace fs = std::filesystem;

namespace vobrk {

namespace {

constexpr const char* package = "DefaultPackage";
constexpr const char* plainText = "text/plain; charset=utf-8";

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The version follows from what is in the files.
Manifest ReadFolder(const fs::path& folder) {
    Manifest manifest = Manifest::Of(folder, "");
    // What a build was given, its keys among it, is nobody else's.
    std::erase_if(manifest.files, [](auto& file) { return file.name == "settings/BuildSetting.json"; });
    manifest.version = Sha1(manifest.ToText()).substr(0, 8);
    return manifest;
}

}  // namespace

struct WebServer::Running {
    explicit Running(Settings settings) : settings(std::move(settings)) {}

    Settings settings;
    int port = 0;
    httplib::Server server;
    std::thread thread;
    std::mutex mutex;
    Manifest manifest;

    void SendPackageFile(const std::string& name, httplib::Response& answer) {
        std::lock_guard guard(mutex);
        if (name == Manifest::VersionFile(package)) {
            return answer.set_content(manifest.version, plainText);
        }
        if (name == Manifest::FileOf(package, manifest.version)) {
            return answer.set_content(manifest.ToText(), plainText);
        }
        if (std::ranges::count(manifest.files, name, &Manifest::File::name) == 0) {
            answer.status = 404;
            return;
        }
        answer.set_content(ReadFile(settings.content / name), "application/octet-stream");
    }
};

WebServer::WebServer(Settings settings) : running(std::make_unique<Running>(std::move(settings))) {
    httplib::Server& server = running->server;
    const std::string host = running->settings.host;
    running->port = running->settings.port;
    if (running->port == 0) {
        running->port = server.bind_to_any_port(host);
    } else if (!server.bind_to_port(host, running->port)) {
        running->port = -1;
    }
    if (running->port < 0) throw std::runtime_error(Text("can't serve on {0}", host));
    Publish();

    // By the name under which the client has found us.
    server.Get("/cdn.txt", [](auto& request, auto& answer) {
        answer.set_content("http://" + request.get_header_value("Host"), plainText);
    });
    server.Get("/KorvaneBoard.txt",
               [this](auto&, auto& answer) { answer.set_content(running->settings.board, plainText); });
    auto sendPackageFile = [this](auto& request, auto& answer) {
        running->SendPackageFile(request.matches[1], answer);
    };
    server.Get("/Android/bundle/(.+\\.ab)", sendPackageFile);
    server.Get("/Android/(.+)", sendPackageFile);
    server.Get("/_eventclick.gif", [](auto&, auto&) {});
    server.Post(".*", [](auto&, auto&) {});
    running->thread = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();  // or an early stop would be missed
}

WebServer::~WebServer() {
    running->server.stop();
    running->thread.join();
}

std::string WebServer::Address() const {
    return Text("http://{0}:{1}", running->settings.host, running->port);
}

void WebServer::Publish() { Publish(ReadFolder(running->settings.content)); }

void WebServer::Publish(Manifest manifest) {
    std::lock_guard guard(running->mutex);
    running->manifest = std::move(manifest);
}

}  // namespace vobrk
