// vobrk_service [--host ADDRESS] [--port N] [--web-port N] [--data FOLDER] [--content FOLDER]
//               [--everything yes]
//
// What stands for the game's servers, as a program of its own. Only this machine reaches it unless the
// address says otherwise. With everything, whoever logs in owns all there is.
#include <sys/resource.h>

#include <cstdio>
#include <map>
#include <string>

#include "engine/platform/SaveFiles.h"
#include "service/Content.h"
#include "service/WebServer.h"
#include "service/udp/UdpFrontEnd.h"

using namespace vobrk;

int main(int count, char** arguments) try {
    std::map<std::string, std::string> settings{{"--host", "127.0.0.1"},  {"--port", "5055"},
                                                {"--web-port", "5056"},   {"--data", ""},
                                                {"--content", "content"}, {"--everything", ""}};
    for (int i = 1; i < count; i += 2) {
        if (!settings.contains(arguments[i]) || i + 1 == count) {
            throw std::runtime_error(std::string("not understood: ") + arguments[i]);
        }
        settings[arguments[i]] = arguments[i + 1];
    }
    if (!settings["--data"].empty()) SaveFiles::SetRoot(settings["--data"]);
    LoadContent(settings["--content"]);
    // Each connection is a file.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);

    Service service;
    service.isEverythingOpen = settings["--everything"] == "yes";
    service.teachesBeginners = !service.isEverythingOpen;
    // A folder that can't be written to is told now, not to the first player.
    service.database.Run("DELETE FROM secrets WHERE name = ''");
    UdpFrontEnd clients(service, settings["--host"], std::stoi(settings["--port"]));
    WebServer web({.content = settings["--content"],
                   .host = settings["--host"],
                   .port = std::stoi(settings["--web-port"])});
    std::printf("rooms and accounts on port %d, content by %s/cdn.txt, records to %s/record\n",
                clients.Port(), web.Address().c_str(), web.Address().c_str());
    std::fflush(stdout);
    while (true) clients.Update(10);
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
