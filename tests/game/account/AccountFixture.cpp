/*
 * Starts and stops a whole game around each test, with a silent peer in place of the network. What
 * the game sends is decoded and kept by the peer, and what the test wants to say enters through
 * the same event handler that takes server data. SetUp and TearDown mirror each other and their
 * order matters.
 */
#include "tests/game/account/AccountFixture.h"

namespace vobrk {

bool SilentPeer::OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) {
    // The message travels as bytes in parameter 245. Other codes are accepted too but leave no
    // trace in sent.
    if (code == OperationCode::GameProtocol)
        sent.push_back(NetSystemManager::GetProtocol(std::get<std::vector<uint8_t>>(parameters[245])));
    return true;
}

void SilentPeer::DispatchIncomingCommands() {
    // An unreachable server leaves the state at connecting for good. The state changes before the
    // callbacks run, so they see the new one.
    if (State == ClientState::ConnectingToMasterserver && isReachable) {
        insideLobby = true;
        State = ClientState::JoinedLobby;
        QuillonNetwork::Deliver(&QlnBehaviour::OnJoinedLobby);
    } else if (State == ClientState::Disconnecting) {
        insideLobby = false;
        State = ClientState::Disconnected;
        QuillonNetwork::Deliver(&QlnBehaviour::OnDisconnectedFromQuillon);
    }
}

void AccountFixture::SetUp() {
    SaveFiles::SetRoot(folder.path);
    AssetPackage::Default().AddFolder("content");
    // Hands the peer over: networkingPeer owns it from here, and the test only keeps a pointer.
    QuillonNetwork::networkingPeer.reset(peer);
    peer->LocalPlayer->UserId = "u1";
    AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(tables, true);
    NetSystemManager::Init();
    UIPanelManager::Init();
    user = UserDataManager::Instance();
}

void AccountFixture::TearDown() {
    for (auto& [event, listener] : heard) EventDispatcher::Instance().RemoveListener(event, listener);
    World::Quit();
    AssetPackage::Default().Clear();
    // Replacing the peer deletes the SilentPeer, so it comes after the world has quit.
    QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    Log::RemoveHook(hook);
}

void AccountFixture::Hear(std::string_view event, Delegate listener) {
    EventDispatcher::Instance().AddListener(event, listener);
    heard.emplace_back(event, std::move(listener));
}

void AccountFixture::Receive(const BaseProtocol& message) {
    NetSystemManager::OnEvent(EventCode::ReceiveServerData, NetSystemManager::GetProtocolBytes(message), 0);
}

}  // namespace vobrk
