#include "service/WebServer.h"

#include <fcntl.h>
#include <microhttpd.h>
#include <netdb.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <mutex>

#include "engine/base/Hash.h"
#include "engine/base/Log.h"

namespace fs = std::filesystem;

namespace vobrk {

namespace {

constexpr const char* package = "DefaultPackage";
// Who says nothing for so long, or more than this, is cut off; one thread serves all who are left.
constexpr unsigned silentSeconds = 5, mostConnections = 4000, mostOfOneAddress = 2000;
constexpr size_t longestHead = 8192, longestReport = 50'000'000;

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
    MHD_Daemon* daemon = nullptr;
    std::mutex mutex;
    Manifest manifest;

    static MHD_Result Take(void* self, MHD_Connection* connection, const char* path, const char* method,
                           const char*, const char*, size_t* size, void** taken) {
        // First with the head alone, then with each piece of a report, which nobody keeps.
        size_t before = reinterpret_cast<size_t>(*taken);
        if (before > longestReport) return MHD_NO;
        *taken = reinterpret_cast<void*>(before + *size + 1);
        if (before == 0 || *size > 0) {
            *size = 0;
            return MHD_YES;
        }
        MHD_Result result = MHD_NO;
        Contained("a web request", [&] {
            auto& running = *static_cast<Running*>(self);
            result =
                std::string_view(method) == "POST" ? Send(connection, "") : running.Answer(connection, path);
        });
        return result;
    }

    MHD_Result Answer(MHD_Connection* connection, const std::string& path) {
        // By the name under which the client has found us.
        if (path == "/cdn.txt") {
            const char* host = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Host");
            return Send(connection, std::string("http://") + (host ? host : ""));
        }
        if (path == "/KorvaneBoard.txt") return Send(connection, settings.board);
        if (path == "/_eventclick.gif") return Send(connection, "");
        for (std::string folder : {"/Android/bundle/", "/Android/"}) {
            if (path.starts_with(folder)) return SendPackageFile(connection, path.substr(folder.size()));
        }
        return Send(connection, "", MHD_HTTP_NOT_FOUND);
    }

    MHD_Result SendPackageFile(MHD_Connection* connection, const std::string& name) {
        std::lock_guard guard(mutex);
        if (name == Manifest::VersionFile(package)) return Send(connection, manifest.version);
        if (name == Manifest::FileOf(package, manifest.version)) return Send(connection, manifest.ToText());
        if (std::ranges::count(manifest.files, name, &Manifest::File::name) == 0) {
            return Send(connection, "", MHD_HTTP_NOT_FOUND);
        }
        int file = open((settings.content / name).c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) return Send(connection, "", MHD_HTTP_NOT_FOUND);
        // A download goes on where it broke off: "bytes=1000-".
        auto size = static_cast<uint64_t>(lseek(file, 0, SEEK_END));
        uint64_t from = 0;
        const char* range = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Range");
        std::string_view wanted = range ? range : "";
        if (wanted.starts_with("bytes=") && wanted.ends_with("-")) {
            std::from_chars(wanted.data() + 6, wanted.data() + wanted.size() - 1, from);
        }
        if (from >= size) from = 0;
        MHD_Response* response = MHD_create_response_from_fd_at_offset64(size - from, file, from);
        if (from == 0) return Queue(connection, response, MHD_HTTP_OK);
        MHD_add_response_header(response, "Content-Range",
                                Text("bytes {0}-{1}/{2}", from, size - 1, size).c_str());
        return Queue(connection, response, MHD_HTTP_PARTIAL_CONTENT);
    }

    static MHD_Result Send(MHD_Connection* connection, const std::string& text,
                           unsigned status = MHD_HTTP_OK) {
        MHD_Response* response = MHD_create_response_from_buffer(text.size(), const_cast<char*>(text.data()),
                                                                 MHD_RESPMEM_MUST_COPY);
        MHD_add_response_header(response, "Content-Type", "text/plain; charset=utf-8");
        return Queue(connection, response, status);
    }

    static MHD_Result Queue(MHD_Connection* connection, MHD_Response* response, unsigned status) {
        MHD_Result result = MHD_queue_response(connection, status, response);
        MHD_destroy_response(response);
        return result;
    }
};

WebServer::WebServer(Settings settings) : running(std::make_unique<Running>(std::move(settings))) {
    Publish();
    addrinfo wanted{}, *address = nullptr;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    const std::string port = std::to_string(running->settings.port);
    if (getaddrinfo(running->settings.host.c_str(), port.c_str(), &wanted, &address) == 0) {
        running->daemon = MHD_start_daemon(
            MHD_USE_AUTO_INTERNAL_THREAD, 0, nullptr, nullptr, &Running::Take, running.get(),
            MHD_OPTION_SOCK_ADDR, address->ai_addr, MHD_OPTION_CONNECTION_TIMEOUT, silentSeconds,
            MHD_OPTION_CONNECTION_LIMIT, mostConnections, MHD_OPTION_PER_IP_CONNECTION_LIMIT,
            mostOfOneAddress, MHD_OPTION_CONNECTION_MEMORY_LIMIT, longestHead, MHD_OPTION_END);
        freeaddrinfo(address);
    }
    if (!running->daemon) throw std::runtime_error(Text("can't serve on {0}", running->settings.host));
    running->port = MHD_get_daemon_info(running->daemon, MHD_DAEMON_INFO_BIND_PORT)->port;
}

WebServer::~WebServer() { MHD_stop_daemon(running->daemon); }

std::string WebServer::Address() const {
    return Text("http://{0}:{1}", running->settings.host, running->port);
}

void WebServer::Publish() { Publish(ReadFolder(running->settings.content)); }

void WebServer::Publish(Manifest manifest) {
    std::lock_guard guard(running->mutex);
    running->manifest = std::move(manifest);
}

}  // namespace vobrk
