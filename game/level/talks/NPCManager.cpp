#include <map>

#include "engine/base/Log.h"
#include "engine/base/Protocol16.h"
#include "game/battle/Talk.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/OwnTimer.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

// Takes people who follow a player along to the next level.
class NPCManager : public INpcKeeper, public ICustomSerializeInGameScene {
public:
    NPCManager() {
        RoomCustomDataManager::RegisterCustomSerialize(this);
        restoreTimer.Set([this] { Restore(); }, FP::EN1);
    }
    ~NPCManager() override { RoomCustomDataManager::RemoveCustomSerialize(this); }

    void Register(int holderIndex, int playerTrueIndex) override {
        Remove(holderIndex);  // each of its behaviour trees may register it
        npcHolderDataList.push_back({holderIndex, static_cast<uint8_t>(playerTrueIndex)});
    }
    void Remove(int holderIndex) override {
        std::erase_if(npcHolderDataList, [&](const Data& data) { return data.holderIndex == holderIndex; });
    }

    CustomSerializeName customSerializeName() const override { return CustomSerializeName::NPCManager; }
    std::vector<uint8_t> Serialize() override {
        int count = 0;
        StreamBuffer entries;
        for (const Data& data : npcHolderDataList) {
            const PropertyHolder* npc = PropertyManager::Instance()->GetHolder(data.holderIndex);
            const std::string name = npc ? GameResourceManager::NameOf(*npc->Owner()) : "";
            if (name.empty()) continue;
            CarriedData carried;
            Protocol16::SerializeByte(entries, data.playerTrueIndex);
            Protocol16::SerializeString(entries, name);
            Protocol16::SerializeString(entries, PlayerDataSerializeUtil::Serialize(npc->Owner(), carried));
            count++;
        }
        StreamBuffer bytes;
        Protocol16::SerializeInteger(bytes, count);
        std::vector<uint8_t> saved = bytes.ToArray();
        const std::vector<uint8_t> rest = entries.ToArray();
        saved.insert(saved.end(), rest.begin(), rest.end());
        return saved;
    }

private:
    struct Data {
        int holderIndex;
        uint8_t playerTrueIndex;
    };
    struct Follower {
        std::string name, carried;
    };
    using Followers = std::vector<Follower>;

    void Restore() {
        const auto saved = RoomCustomDataManager::Instance()->GetCustomSerialize(customSerializeName());
        if (saved.empty()) return;
        StreamBuffer bytes(saved);
        std::map<int, Followers> byPlayer;
        for (int left = Protocol16::DeserializeInteger(bytes); left > 0; left--) {
            Followers& followers = byPlayer[Protocol16::DeserializeByte(bytes)];
            Follower& follower = followers.emplace_back();
            follower.name = Protocol16::DeserializeString(bytes);
            follower.carried = Protocol16::DeserializeString(bytes);
        }
        for (auto& [index, followers] : byPlayer) {
            if (PropertyHolder* player = PropertyManager::Instance()->GetHolder(index)) {
                CallIn(player, std::move(followers));
            } else {
                Log::Error("没有{0}玩家", index);
                Log::Error("{0}", followers[0].name);
            }
        }
    }

    static void CallIn(PropertyHolder* player, Followers followers) {
        Utils::LegalPositionRequest request;
        request.playerPosition = player->pos();
        request.playerSize = request.createObjSize = {1, 1};
        request.createNum = static_cast<int>(followers.size());
        Utils::CalculateLegalPosition(
            request, [player = Ref(player), followers = std::move(followers)](const auto& places) {
                for (size_t i = 0; player && i < followers.size(); i++) {
                    Contained(followers[i].name, [&] { Make(followers[i], places.at(i), player.Get()); });
                }
            });
    }

    static void Make(const Follower& follower, const LvVector2& place, PropertyHolder* player) {
        SceneObject* made = GameResourceManager::LoadSyncAndSyncInstantiate(follower.name, place, 0);
        if (!made) return;
        PlayerDataSerializeUtil::Deserialize(made, PlayerDataSerializeUtil::Deserialize(follower.carried));
        PropertyHolderCloneData data;
        data.holder = player;
        InitCloneObjs(made, data);
    }

    std::vector<Data> npcHolderDataList;
    OwnTimer restoreTimer;
};

struct Followers : SceneCompanion {
    void Awake(CustomLockvaneManager&) override {
        ProcessManager::hooks->makeNpcKeeper = [] { return std::make_unique<NPCManager>(); };
    }
};
const Kinds<SceneCompanion>::Of<Followers> registered;

}  // namespace

}  // namespace vobrk
