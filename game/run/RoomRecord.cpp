#include <algorithm>
#include <stdexcept>

#include "engine/base/Protocol16.h"
#include "game/lockstep/SyncedData.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/run/ByteSerializer.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"

namespace vobrk {

namespace {

// --- The whole state as bytes: the members one after the other

void Write(StreamBuffer& dout, int32_t value) { Protocol16::SerializeInteger(dout, value); }
void Write(StreamBuffer& dout, int64_t value) { Protocol16::SerializeLong(dout, value); }
void Write(StreamBuffer& dout, bool value) { Protocol16::SerializeBoolean(dout, value); }
void Write(StreamBuffer& dout, const std::string& value) { Protocol16::SerializeString(dout, value); }
void Write(StreamBuffer& dout, const RoomState::Bytes& value) { Protocol16::SerializeByteArray(dout, value); }
void Write(StreamBuffer& dout, const RoomState::Ints& value) {
    Protocol16::SerializeIntArrayOptimized(dout, value);
}
void Write(StreamBuffer& dout, const RoomState::Strings& value) {
    Protocol16::SerializeStringArray(dout, std::vector<Protocol16::String>(value.begin(), value.end()));
}

void Read(StreamBuffer& din, int32_t& value) { value = Protocol16::DeserializeInteger(din); }
void Read(StreamBuffer& din, int64_t& value) { value = Protocol16::DeserializeLong(din); }
void Read(StreamBuffer& din, bool& value) { value = Protocol16::DeserializeBoolean(din); }
void Read(StreamBuffer& din, std::string& value) { value = Protocol16::DeserializeString(din); }
void Read(StreamBuffer& din, RoomState::Bytes& value) { value = Protocol16::DeserializeByteArray(din); }
void Read(StreamBuffer& din, RoomState::Ints& value) { value = Protocol16::DeserializeIntArray(din); }
void Read(StreamBuffer& din, RoomState::Strings& value) {
    Protocol16::Strings strings = Protocol16::DeserializeStringArray(din);
    value.assign(strings.begin(), strings.end());
}

template <class Key, class T>
void Write(StreamBuffer& dout, const std::map<Key, T>& values) {
    Write(dout, static_cast<int32_t>(values.size()));
    for (auto& [key, value] : values) {
        Write(dout, static_cast<int32_t>(key));
        Write(dout, RoomValue<T>::Write(value));
    }
}

template <class Key, class T>
void Read(StreamBuffer& din, std::map<Key, T>& values) {
    int32_t count;
    Read(din, count);
    if (count > din.Left()) throw std::runtime_error("a run's record counts more players than it has");
    for (int32_t i = 0; i < count; i++) {
        int32_t key;
        typename RoomValue<T>::Plain plain;
        Read(din, key);
        Read(din, plain);
        values[static_cast<Key>(key)] = RoomValue<T>::Read(plain);
    }
}

}  // namespace

std::vector<uint8_t> RoomCustomDataManager::Serialize() const {
    StreamBuffer dout;
    ForEachRoomField([&](const char*, auto member) { Write(dout, this->*member); });
    std::vector<uint8_t> bytes = dout.ToArray();
    ByteSerializer::Transcode(bytes);
    return bytes;
}

void RoomCustomDataManager::Deserialize(std::vector<uint8_t> bytes) {
    ByteSerializer::Transcode(bytes);
    StreamBuffer din(std::move(bytes));
    RoomState state;
    ForEachRoomField([&](const char*, auto member) { Read(din, state.*member); });
    if (din.IsCut() || din.Left() > 0) throw std::runtime_error("this is no run's record");
    static_cast<RoomState&>(*this) = std::move(state);
}

void RoomCustomDataManager::ClearData() {
    RoomState state;
    state.level = level;
    state.echoDreamCurrentNode = echoDreamCurrentNode;
    state.echoDreamCurrentTime = echoDreamCurrentTime;
    state.echoDreamSelectedRewards = echoDreamSelectedRewards;
    static_cast<RoomState&>(*this) = std::move(state);
    chatList.clear();
    recordSyncedDataList.clear();
}

void RoomCustomDataManager::ResortPlayerDic() {
    if (playerRoleDataDic.empty() || playerRoleDataDic.begin()->first == 1) return;
    ForEachPlayerField([&](const char*, auto member) {
        auto& values = this->*member;
        if (values.empty() || values.contains(1)) return;
        auto player = values.extract(values.begin());
        player.key() = 1;
        values.insert(std::move(player));
    });
}

// --- The state of things in the level

void RoomCustomDataManager::RegisterCustomSerialize(ICustomSerializeInGameScene* customSerialize) {
    auto& list = *CustomSerializeList;
    if (std::ranges::find(list, customSerialize) == list.end()) list.push_back(customSerialize);
}

void RoomCustomDataManager::RemoveCustomSerialize(ICustomSerializeInGameScene* customSerialize) {
    std::erase(*CustomSerializeList, customSerialize);
}

std::vector<uint8_t> RoomCustomDataManager::GetCustomSerialize(CustomSerializeName name) const {
    auto saved = customSerializeDic.find(name);
    return saved == customSerializeDic.end() ? std::vector<uint8_t>() : saved->second;
}

}  // namespace vobrk
