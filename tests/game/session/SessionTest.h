#pragma once
#include "engine/platform/SaveFiles.h"
#include "game/protocol/NetSystemManager.h"
#include "game/session/Session.h"
#include "game/session/end/RunEnding.h"
#include "tests/TestFolder.h"
#include "tests/game/account/AccountFixture.h"
#include "tests/game/level/RunTest.h"

namespace vobrk {

// A run that somebody with an account plays alone, while the test speaks for the server.
struct SessionTest : RunTest {
    SessionTest() {
        SaveFiles::SetRoot(folder.path);
        for (const char* one : {"content/settings", "content/ui"}) AssetPackage::Default().AddFolder(one);
        NetSystemManager::Init();
        QuillonNetwork::networkingPeer.reset(peer);
        peer->LocalPlayer->UserId = "u1";
        *RunEnding::show = [](bool) {};
        RunSession::Init();
        AddStage("Last", "");
        run->roomName = "run1";
        run->curScene = "Last";
        run->level = 2;
    }
    ~SessionTest() override {
        World::Quit();
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }

    TestFolder folder;
    SilentPeer* peer = new SilentPeer;
};

}  // namespace vobrk
