// What a tick's input costs the thread that sends it.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/platform/SaveFiles.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "service/udp/UdpFrontEnd.h"
#include "service/udp/UdpLink.h"

using namespace vobrk;

namespace {

void SendInputInThread(benchmark::State& state) {
    SaveFiles::SetRoot(std::filesystem::temp_directory_path() / "vobrk-bench");
    Service service;
    UdpFrontEnd clients(service, "127.0.0.1", 0);
    QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<UdpLink>());
    NetworkingPeer& peer = *QuillonNetwork::networkingPeer;
    QuillonNetwork::QuillonServerSettings = ServerSettings{"127.0.0.1", clients.Port()};
    QuillonNetwork::ConnectUsingSettings("1.0");
    while (!QuillonNetwork::insideLobby()) {
        clients.Update(1);
        peer.DispatchIncomingCommands();
        peer.SendOutgoingCommands();
    }
    const std::vector<uint8_t> input(100, 1);
    for (auto _ : state) peer.OpRaiseEventInThread(199, input, {}, 0);
    QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
}
BENCHMARK(SendInputInThread);

}  // namespace
