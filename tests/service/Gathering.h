#pragma once
#include <optional>

#include "engine/platform/SaveFiles.h"
#include "service/Content.h"
#include "service/HostedRoom.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

namespace vobrk {

// Two players who gather for a run; the first one leads.
struct Gathering {
    TestFolder folder;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    std::optional<Player> a, b;
    Gathering() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace(ServiceSettings{.now = [this] { return now; }});
        for (auto [player, name] : {std::pair{&a, "aaa"}, {&b, "bbb"}}) {
            player->emplace(*service);
            (*player)->Begin(name);
            (*player)->Join("r", JoinMode::CreateIfNotExists);
            (*player)->Bring();
        }
    }
    static void Write(Player& player, const Hashtable& properties) {
        player.Ask(OperationCode::SetProperties, {{ParameterCode::Properties, properties}});
    }
    void Begin() { Write(*a, {{"CustomPlayerTtl", -1}}); }
    HostedRoom& Room() { return *service->FindRoom("r"); }
    bool IsIn(const Player& player) { return Room().HasPlace(player.uid); }
};

}  // namespace vobrk
