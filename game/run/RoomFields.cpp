#include "game/run/RoomFields.h"

#include "game/protocol/NetSystemManager.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/protocol/records/MySeasonData.h"

namespace vobrk {

namespace {

// Messages arrive as what was sent; the game's own records are made from that.
template <class Received>
Received Receive(const std::vector<uint8_t>& bytes) {
    return dynamic_cast<const Received&>(*NetSystemManager::GetProtocol(bytes));
}

}  // namespace

template <class Record>
std::vector<uint8_t> RoomValue<std::shared_ptr<const Record>>::Write(
    const std::shared_ptr<const Record>& value) {
    return NetSystemManager::GetProtocolBytes(*value);
}

template <>
std::shared_ptr<const MyRoleData> RoomValue<std::shared_ptr<const MyRoleData>>::Read(const Plain& value) {
    auto received = Receive<S2C_RoleData>(value);
    return received.role.empty() ? nullptr : std::make_shared<MyRoleData>(received);
}

template <>
std::shared_ptr<const MyPetData> RoomValue<std::shared_ptr<const MyPetData>>::Read(const Plain& value) {
    auto received = Receive<S2C_PetData>(value);
    return received.petid.empty() ? nullptr : std::make_shared<MyPetData>(received);
}

template <>
std::shared_ptr<const MySeasonData> RoomValue<std::shared_ptr<const MySeasonData>>::Read(const Plain& value) {
    return std::make_shared<MySeasonData>(Receive<MySeasonData>(value));
}

template struct RoomValue<std::shared_ptr<const MyRoleData>>;
template struct RoomValue<std::shared_ptr<const MyPetData>>;
template struct RoomValue<std::shared_ptr<const MySeasonData>>;

}  // namespace vobrk
