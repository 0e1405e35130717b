// Feeds bytes to the service as packets of a player who stands in a room, and whatever it answers to the
// client of another one there. Not part of ./check:
//     cmake --preset fuzz && cmake --build --preset fuzz --target fuzz_service
//     build/fuzz/fuzz_service -max_total_time=600 CORPUS
#include <cstdlib>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"
#include "game/online/AuthenticationValues.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "service/Content.h"
#include "service/ServiceLink.h"

using namespace vobrk;

namespace {

struct Both {
    Service service;
    ServiceLink player{service};

    Both() {
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<ServiceLink>(service));
        QuillonNetwork::QuillonServerSettings = ServerSettings();
        AuthenticationValues& login = QuillonNetwork::AuthValues();
        login.SetKeyValueToDic("token", ServiceSettings().accessToken);
        login.SetKeyValueToDic("loginType", "0");
        login.RefreshAuthParameter();
        QuillonNetwork::ConnectUsingSettings("1.0");
        Hear();
        QuillonNetwork::JoinOrCreateRoom("room", {});
        Hear();
        player.Open("");
        Say(OperationCode::Authenticate,
            {{ParameterCode::ClientAuthenticationParams, login.AuthGetParameters}});
        Say(OperationCode::JoinGame,
            {{ParameterCode::RoomName, "room"}, {ParameterCode::JoinMode, uint8_t{0}}});
    }
    ~Both() { QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(); }

    void Say(uint8_t code, const Hashtable& parameters) {
        player.Send(Packet{Packet::Kind::Request, code, parameters}.Encode(), {.encrypt = true});
        while (player.Receive()) continue;
    }
    void Hear() { QuillonNetwork::networkingPeer->DispatchIncomingCommands(); }
};

const std::filesystem::path folder = std::filesystem::temp_directory_path() / "vobrk-fuzz";

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    Log::SetPrinted(static_cast<Log::Level>(3));
    SaveFiles::SetRoot(folder);
    LoadContent();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Packet packet;
    try {
        packet = Packet::Decode({data, data + size});
    } catch (const std::runtime_error&) {
        return 0;
    }
    if (Packet::Decode(packet.Encode()).parameters != packet.parameters) std::abort();

    static std::unique_ptr<Both> both;
    static int round = 0;
    if (round++ % 1000 == 0) {
        both.reset();
        std::filesystem::remove_all(folder);
        both = std::make_unique<Both>();
    }
    both->Say(packet.code, packet.parameters);
    both->Hear();
    return 0;
}
