#include "service/HostedRoom.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/config/Heroes.h"
#include "game/config/LightFactors.h"
#include "game/config/tables/BigMaps.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LockstepNotices.h"
#include "game/online/Room.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/run/RoomFields.h"
#include "service/Brought.h"
#include "service/MessageHandler.h"
#include "service/RoomKeys.h"
#include "service/SizeInMemory.h"
#include "service/Ticker.h"

namespace vobrk {

namespace {

constexpr int mostPlayersEver = 49;  // the numbers from 50 on are for players that the computer plays
// What a room keeps for those who come later: more than any game needs. A run of four has 12 kB of
// properties.
constexpr size_t mostPropertyBytes = 200'000, mostCachedBytes = 100'000, mostBytesOfPlayer = 10'000;
constexpr int longestEmpty = 5 * 60'000;

// What a player is sent of missing ticks at once, and how soon again.
constexpr size_t mostRuns = 60;
constexpr int64_t ticksInterval = 50;
constexpr Link::How urgent{.reliable = false};

Packet Event(uint8_t code, Hashtable parameters) {
    return {Packet::Kind::Event, code, std::move(parameters)};
}

// Out of the gathering room, or from the town at once.
bool LeadsIntoRun(const Hashtable& changed) {
    const std::string scene = changed.Get<std::string>(RoomProperties::KeyOf(&RoomState::curScene), {});
    return !scene.empty() && scene != SceneName::Scene_Lobby && !SceneName::IsRoomScene(scene);
}

size_t SizeOf(const Packet& packet) { return sizeof packet + SizeInMemory()(packet.parameters); }

// All or nothing: whoever comes later must be able to get the whole table. Answers its size.
size_t Change(Hashtable& table, const Hashtable& changed, size_t most = mostPropertyBytes) {
    Hashtable after = table;
    for (auto& [key, value] : changed) after[key] = value;
    const size_t size = SizeInMemory()(after);
    if (size > most) throw std::runtime_error("too many properties");
    table = std::move(after);
    return size;
}

}  // namespace

HostedRoom::HostedRoom(const Hashtable& join, const Session& creator, std::string code, Host host)
    : name(join.Get<std::string>(ParameterCode::RoomName, {})),
      creator(creator.uid),
      address(creator.connection.Address()),
      version(creator.version),
      code(std::move(code)),
      host(std::move(host)),
      ticker(std::make_unique<Ticker>()),
      playerTtl(join.Get(ParameterCode::PlayerTTL, 0)),
      emptyRoomTtl(std::min(join.Get(ParameterCode::EmptyRoomTTL, 0), longestEmpty)) {
    propertyBytes = Change(properties, join.Get<Hashtable>(ParameterCode::GameProperties, {}));
    properties["RoomCode"] = this->code;
    properties["isNewServer"] = true;  // which stamps the inputs with their ticks
    BeginScene();
}

HostedRoom::~HostedRoom() = default;

int HostedRoom::Enter(Session& session, const std::string& nickname, bool onlyBack) {
    if (session.version != version) return ErrorCode::PluginMismatch;
    bool isCreated = highestNumber == 0;
    auto actor = Find(session.uid);
    if (onlyBack && !ticker->Log().IsComplete()) return ErrorCode::GameClosed;
    if (actor == actors.end()) {
        constexpr int mostChances = 3;
        if (sentOut.count(session.uid) >= mostChances) return ErrorCode::JoinFailedFoundExcludedUserId;
        if (onlyBack && sentOut.contains(session.uid)) return ErrorCode::JoinFailedFoundExcludedUserId;
        if (onlyBack) return ErrorCode::JoinFailedWithRejoinerNotFound;
        if (!IsOpen()) return ErrorCode::GameClosed;
        int free = FreeNumber();
        if (free == 0 || !CanTake(session)) return ErrorCode::GameFull;
        expected.erase(session.uid);
        lastNumber = free;
        if (lastNumber <= highestNumber) ForgetWhatIsOf(lastNumber);
        highestNumber = std::max(highestNumber, lastNumber);
        actor = actors.emplace(lastNumber, Actor()).first;
        actor->second.uid = session.uid;
        actor->second.properties = {{ActorProperties::UserId, session.uid},
                                    {ActorProperties::PlayerName, nickname}};
    }
    auto& [number, player] = *actor;
    player.session = &session;
    player.cameAt = Clock::Milliseconds();
    player.isNew = true;
    ticker->SetHere(number, true);
    player.properties[ActorProperties::IsInactive] = false;
    session.room = this;
    session.actor = number;
    ChooseMaster();

    Hashtable players;
    for (auto& [other, state] : actors) players[std::to_string(other)] = state.properties;
    // By which a client knows that it comes later than the others.
    if (int32_t played = ticker->PlayedTime()) properties["playTime"] = played;
    session.Answer(OperationCode::JoinGame, {{ParameterCode::ActorNr, number},
                                             {CustomParameterCode::IsCreated, isCreated},
                                             {ParameterCode::GameProperties, properties},
                                             {ParameterCode::PlayerProperties, players}});
    for (const Packet& event : cachedEvents) session.connection.Send(event);
    SendToOthers(number, Event(EventCode::Join, {{ParameterCode::ActorNr, number},
                                                 {ParameterCode::PlayerProperties, player.properties}}));
    return ErrorCode::Ok;
}

void HostedRoom::Leave(Session& session, bool comesBack, int64_t now) {
    auto actor = actors.find(session.actor);
    // Who plays alone needs no room for it.
    if (!comesBack && actors.size() == 1) NoteEntry();
    session.room = nullptr;
    // During a run all places stay: those who load the next scene later would count fewer players. But who
    // leaves for good has no way back.
    if (!comesBack) actor->second.uid.clear();
    comesBack = hasBegun || (comesBack && playerTtl != 0);
    actor->second.session = nullptr;
    ticker->SetHere(session.actor, false);
    actor->second.leftAt = now;
    actor->second.properties[ActorProperties::IsInactive] = true;
    emptyUntil = now + emptyRoomTtl;
    if (!comesBack) actors.erase(actor);
    TellLeft(session.actor, comesBack);
}

bool HostedRoom::IsOver(int64_t now) {
    SendOutWhoHasNoHero();
    for (auto actor = actors.begin(); actor != actors.end();) {
        auto [number, player] = *actor;
        bool isGone = !player.session && playerTtl >= 0 && player.leftAt + playerTtl <= now;
        actor = isGone ? actors.erase(actor) : std::next(actor);
        if (isGone) TellLeft(number, false);
    }
    std::erase_if(expected, [&](auto& one) { return one.second <= now; });
    bool isEmpty = std::ranges::none_of(actors, [](auto& actor) { return actor.second.session; });
    const bool isAwaited = !Players().empty() || !expected.empty();
    const bool isOver = isEmpty && (emptyUntil <= now || !isAwaited);
    if (isOver && isInScene && !hasGotIn) host.hearEntry(*this, false);
    return isOver;
}

void HostedRoom::NoteEntry() {
    if (isInScene && !std::exchange(hasGotIn, true)) host.hearEntry(*this, true);
}

size_t HostedRoom::KeptBytes() const { return propertyBytes + cachedBytes + ticker->Log().KeptBytes(); }

void HostedRoom::TellLeft(int number, bool comesBack) {
    ChooseMaster();
    SendToAll(Event(EventCode::Leave, {{ParameterCode::ActorNr, number},
                                       {ParameterCode::IsInactive, comesBack},
                                       {ParameterCode::MasterClientId, master}}));
}

void HostedRoom::ChooseMaster() {
    auto isHere = [](auto& actor) { return actor.second.session != nullptr; };
    auto present = actors.find(master);
    if (present == actors.end() || !isHere(*present)) present = std::ranges::find_if(actors, isHere);
    if (present != actors.end()) master = present->first;
    properties[GamePropertyKey::MasterClientId] = master;
}

void HostedRoom::SetProperties(const Session& session, const Hashtable& request) {
    auto changed = request.Get<Hashtable>(ParameterCode::Properties, {});
    auto expected = request.Get<Hashtable>(ParameterCode::ExpectedValues, {});
    if (auto* target = request.Find<int>(ParameterCode::ActorNr)) {
        if (*target != session.actor) return Log::Warning("a player writes another one's properties");
        // Who somebody is comes from the account.
        for (uint8_t own :
             {ActorProperties::UserId, ActorProperties::PlayerName, ActorProperties::IsInactive})
            changed.Remove(own);
        Change(actors.at(*target).properties, changed, mostBytesOfPlayer);
        return SendToOthers(session.actor,
                            Event(EventCode::PropertiesChanged, {{ParameterCode::TargetActorNr, *target},
                                                                 {ParameterCode::Properties, changed}}));
    }
    bool holds = std::ranges::all_of(
        expected, [&](auto& entry) { return std::as_const(properties)[entry.first] == entry.second; });
    if (!holds) return;
    const bool growsDeck = GameType() == GameType::DreamDrama || GameType() == GameType::IDB;
    bool& isNew = actors.at(session.actor).isNew;
    const RoomWriter writer{session.actor, Leads(session.actor), IsOpen(), hasBegun, isNew, growsDeck};
    for (auto& [key, value] : Hashtable(changed)) {
        if (writer.MayWrite(key)) continue;
        Log::Warning("player {0} writes {1} {2}", session.actor, key.code, key.name);
        if (expected.size() > 0) return;  // that holds as a whole or not at all
        changed.Remove(key);
    }
    if (changed.size() == 0) return;
    // Once the run has begun, its players may come back for as long as the room says.
    auto* ttl = changed.Find<int>("CustomPlayerTtl");
    const bool isNextScene = LeadsIntoRun(changed);
    if ((ttl || isNextScene) && !BeginRun(session, isNextScene)) return;
    if (ttl) playerTtl = *ttl;
    if (!BeginMap(session, changed)) return;
    KeepWhatIsOthers(session, changed);
    propertyBytes = Change(properties, changed);
    const int lasted = ticker->PlayedTime();
    if (BeginScene()) isNew = false;
    if (isNextScene)
        host.hearScene(*this, session, std::exchange(isInScene, true) ? std::optional(lasted) : std::nullopt);

    Packet event = Event(EventCode::PropertiesChanged, {{ParameterCode::Properties, changed}});
    // Without expected values the writer has made the change already.
    if (expected.size() > 0) {
        SendToAll(event);
    } else {
        SendToOthers(session.actor, event);
    }
}

// All clients build all heroes, by what each player has brought. False: the leader's isn't its own, and the
// others go on gathering.
bool HostedRoom::BeginRun(const Session& leader, bool isNextScene) {
    // Again with the first scene, which takes what was brought: it may be in another run by now.
    if (isInScene || (hasBegun && !isNextScene)) return true;
    if (!MayPlay(leader.actor)) return SendOut(leader.actor), false;
    std::vector<int> others;
    for (auto& [number, actor] : actors) {
        if (number != leader.actor && !MayPlay(number)) others.push_back(number);
    }
    for (int number : others) SendOut(number);
    hasBegun = true;
    return true;
}

// A run is led by the light factors of the one who begins it, which are that player's own (Brought.h), and
// through the chapter that its map belongs to; by no others later. False: this player may not lead it.
bool HostedRoom::BeginMap(const Session& leader, Hashtable& changed) {
    static const std::string acting = RoomProperties::KeyOf(&RoomState::lightFactor),
                             chosen = RoomProperties::KeyOf(&RoomState::playerSelectLightFactorDic),
                             map = RoomProperties::KeyOf(&RoomState::specialMapRow),
                             difficulty = RoomProperties::KeyOf(&RoomState::difficulty),
                             tier = RoomProperties::KeyOf(&RoomState::chapterDifficulty),
                             mode = RoomProperties::KeyOf(&RoomState::gameType);
    if (IsDevelopers()) return true;
    if (isInScene) {
        for (const std::string& key : {acting, map, difficulty, tier, mode}) changed.Remove(key);
        return true;
    }
    if (!LeadsIntoRun(changed)) return true;
    Hashtable run = properties;
    for (auto& [key, value] : changed) run[key] = value;
    if (const auto* row = LongBigMapConfig::Instance->TryGet(run.Get(map, std::string())))
        run[difficulty] = changed[difficulty] = row->Difficulty;
    run[acting] = changed[acting] = HasLightFactors(run.Get(mode, 0), run.Get(difficulty, 0))
                                        ? properties[chosen + std::to_string(leader.actor)]
                                        : Value(std::vector<int>());
    if (host.mayLead(leader.uid, run)) return true;
    SendOut(leader.actor);
    return false;
}

// Once the run has begun: the decks, and the seats of those who play. Whom the others have given up, and who
// is back by now, goes on playing.
void HostedRoom::KeepWhatIsOthers(const Session& leader, Hashtable& changed) const {
    static const std::string connection = RoomProperties::KeyOf(&RoomState::playerConnectionStateDic),
                             deck = RoomProperties::KeyOf(&RoomState::playerNewCardPackageDic);
    if (!hasBegun || IsDevelopers()) return;
    for (auto& [number, actor] : actors) {
        const std::string ofPlayer = std::to_string(number);
        const auto told = PlayerConnection{changed.Get(connection + ofPlayer, 0)};
        const bool isThere = actor.session && !ticker->IsSilent(number);
        if (isThere && (told == PlayerConnection::KickOut || told == PlayerConnection::AI))
            changed[connection + ofPlayer] = static_cast<int>(PlayerConnection::Normal);
        if (number != leader.actor) changed.Remove(deck + ofPlayer);
    }
}

// Alone developers play with whatever they like.
bool HostedRoom::IsDevelopers() const {
    return actors.size() == 1 && GameConfig().starts_with(RoomState::DevelopersConfig);
}
bool HostedRoom::MayPlay(int number) const {
    return IsDevelopers() || host.bringsItsOwn(actors.at(number).uid, number, properties);
}

// Its client comes back at once with the account as it is now, and learns why.
void HostedRoom::SendOut(int number) {
    const Actor actor = std::move(actors.extract(number).mapped());
    sentOut.insert(actor.uid);
    ticker->SetHere(number, false);
    TellLeft(number, false);
    if (!actor.session) return;
    actor.session->room = nullptr;
    actor.session->connection.Close();
}

bool HostedRoom::Leads(int number) const { return number == master || ticker->HasLed(number); }

// Nobody begins before all heroes are there. An honest game brings its own as it comes.
void HostedRoom::SendOutWhoHasNoHero() {
    constexpr int64_t longest = 10'000, interval = 1000;
    const int64_t now = Clock::Milliseconds();
    if (now < nextLook) return;
    nextLook = now + interval;
    if (!IsOpen() || CountPresent() < 2) return;
    std::vector<int> without;
    for (auto& [number, actor] : actors) {
        if (actor.session && actor.cameAt + longest < now &&
            !Heroes::characterNameIndexDic.contains(HeroIn(properties, number).name))
            without.push_back(number);
    }
    for (int number : without) SendOut(number);
}

// Each scene has its own token. False: it is the same.
bool HostedRoom::BeginScene() {
    auto scene = properties.Get<std::string>("SyncedDataSceneName", {});
    if (scene == ticker->Scene()) return false;
    static int32_t count = 0;  // of all rooms: who goes from one to another needs no new beginning
    const Ticker before = std::exchange(*ticker, Ticker(scene, properties.Get("stepDeltaTime", 20), ++count));
    for (auto& [number, actor] : actors) {
        ticker->SetHere(number, actor.session);
        if (before.IsSilent(number)) ticker->DontAwait(number);
    }
    return true;
}

void HostedRoom::Play(int64_t now) {
    // The scene doesn't wait for a link that is all but lost.
    constexpr int longestSilence = 5000;
    for (auto& [number, actor] : actors)
        ticker->SetHere(number, actor.session && actor.session->connection.SilentFor() < longestSilence);
    if (ticker->Begin(now)) {
        NoteEntry();
        Hashtable begun{{"startTime", now}, {"playTime", 0}, {"isReadyAll", 1}};
        for (auto& [key, value] : begun) properties[key] = value;
        SendToAll(Event(EventCode::PropertiesChanged, {{ParameterCode::Properties, begun}}));
    }
    while (ticker->Next(now)) {
        const Packet ticks = Event(TickRun::event, {{ParameterCode::Data, ticker->Log().Newest()}});
        for (auto& [number, actor] : actors) {
            if (actor.session && ticker->Ready(number)) actor.session->connection.Send(ticks, urgent);
        }
    }
}

// Of this player's scene: a few in a gap, or all of them for who comes late.
void HostedRoom::SendMissingTicks(const Session& session, const Hashtable& request) {
    auto* question = request.Find<std::vector<int>>(ParameterCode::Data);
    Actor& actor = actors.at(session.actor);
    const int64_t now = Clock::Milliseconds();
    if (!question || question->empty() || question->front() != ticker->Log().Scene() || now < actor.nextTicks)
        return;
    actor.nextTicks = now + ticksInterval;
    std::vector<Bytes> runs;
    for (size_t i = 1; i + 1 < question->size() && runs.size() < mostRuns; i += 2)
        ticker->Log().Find((*question)[i], (*question)[i + 1], runs);
    if (runs.size() > mostRuns) runs.resize(mostRuns);
    for (Bytes& run : runs)
        session.connection.Send(Event(TickRun::event, {{ParameterCode::Data, std::move(run)}}), urgent);
}

// Whoever comes back has missed what the others said.
void HostedRoom::TakeReady(const Session& session, const Bytes& message) {
    if (!ticker->TakeReady(session.actor, message)) return;
    auto isReady = [](int number, const Bytes& said) {
        return Event(EventCode::SyncedGameStartCode,
                     {{ParameterCode::Data, said}, {ParameterCode::ActorNr, number}});
    };
    SendToAll(isReady(session.actor, message));
    for (auto& [number, actor] : actors) {
        const Bytes* said = number != session.actor ? ticker->Ready(number) : nullptr;
        if (said) session.connection.Send(isReady(number, *said));
    }
}

void HostedRoom::RaiseEvent(const Session& session, const Hashtable& request, Link::How how) {
    auto code = request.Get<uint8_t>(ParameterCode::Code, 0);
    auto caching = static_cast<EventCaching>(request.Get<uint8_t>(ParameterCode::Cache, 0));
    auto receivers = static_cast<ReceiverGroup>(request.Get<uint8_t>(ParameterCode::ReceiverGroup, 0));
    if (caching == EventCaching::RemoveFromRoomCache) {
        return Uncache([&](const Packet& event) { return code == 0 || event.code == code; });
    }
    if (code == EventCode::ReceiveServerData || code >= EventCode::FirstOfClient) {
        return Log::Warning("a player raises event {0}, which is the service's", code);
    }
    if (auto* message = request.Find<Bytes>(ParameterCode::Data)) {
        if (code == EventCode::SendCode) return ticker->TakeInput(session.actor, *message);
        if (code == EventCode::SyncedGameStartCode) return TakeReady(session, *message);
        // In one's own name; and nobody ends or holds the others' game.
        if (code == EventCode::CheckSumCode && (message->empty() || message->front() != session.actor))
            return;
        if (code == EventCode::SimulationCode && *message != Bytes{uint8_t(SimulationEvent::Run)}) return;
    }
    Packet event = Event(
        code, {{ParameterCode::Data, request[ParameterCode::Data]}, {ParameterCode::ActorNr, session.actor}});
    if (caching == EventCaching::AddToRoomCacheGlobal) KeepForLater(event);

    auto* targets = request.Find<std::vector<int>>(ParameterCode::ActorList);
    for (auto& [number, actor] : actors) {
        bool isMeant = targets                                    ? std::ranges::count(*targets, number) > 0
                       : receivers == ReceiverGroup::All          ? true
                       : receivers == ReceiverGroup::MasterClient ? number == master
                                                                  : number != session.actor;
        if (isMeant && actor.session) actor.session->connection.Send(event, {how.reliable, how.channel});
    }
}

void HostedRoom::KeepForLater(const Packet& event) {
    cachedEvents.push_back(event);
    cachedBytes += SizeOf(event);
    for (; cachedBytes > mostCachedBytes; cachedEvents.pop_front())
        cachedBytes -= SizeOf(cachedEvents.front());
}

void HostedRoom::Uncache(const std::function<bool(const Packet&)>& isMeant) {
    std::erase_if(cachedEvents, [&](const Packet& event) {
        if (isMeant(event)) cachedBytes -= SizeOf(event);
        return isMeant(event);
    });
}

// The one that nobody has had for longest, since the last words of its player may still be on their way.
// Nobody new comes during a run, so its players keep theirs. 0: there is none.
int HostedRoom::FreeNumber() const {
    for (int i = 0; i < mostPlayersEver; i++) {
        int number = (lastNumber + i) % mostPlayersEver + 1;
        if (!actors.contains(number)) return number;
    }
    return 0;
}

void HostedRoom::ForgetWhatIsOf(int number) {
    Uncache([&](const Packet& event) { return event.parameters.Get(ParameterCode::ActorNr, 0) == number; });
    Hashtable kept;
    for (auto& [key, value] : properties) {
        const NumberedName part(key.name);
        if (key.code >= 0 || part.name.empty() || part.number != std::to_string(number)) kept[key] = value;
    }
    properties = std::move(kept);
}

void HostedRoom::SendToAll(const Packet& packet) const { SendToOthers(0, packet); }

void HostedRoom::SendToOthers(int number, const Packet& packet) const {
    for (auto& [other, actor] : actors) {
        if (actor.session && other != number) actor.session->connection.Send(packet);
    }
}

HostedRoom::Actors::iterator HostedRoom::Find(const std::string& uid) {
    return std::ranges::find_if(actors, [&](auto& actor) { return actor.second.uid == uid; });
}

bool HostedRoom::CanTake(const Session& session) const {
    if (session.version != version) return false;
    const int wanted = properties.Get<uint8_t>(GamePropertyKey::MaxPlayers, 0);
    const int most = wanted == 0 ? seats : std::min(wanted, seats);
    return HasPlace(session.uid) || (IsOpen() && (expected.contains(session.uid) || CountPlaces() < most));
}

int HostedRoom::CountPresent() const {
    return static_cast<int>(std::ranges::count_if(actors, [](auto& actor) { return actor.second.session; }));
}

bool HostedRoom::IsMatching(int64_t now) const {
    return IsOpen() && properties.Get("MatchingTime", -1) != -1 && sentAwayUntil <= now && CountPresent() > 0;
}

void HostedRoom::SendPlayersTo(HostedRoom& other, int64_t now) {
    constexpr int64_t longestWay = 10'000;
    sentAwayUntil = now + longestWay;
    for (auto& [number, actor] : actors) {
        if (actor.session) other.expected[actor.uid] = sentAwayUntil;
    }
    S2C_Match match;
    match.rtCode = ApiMessage::Success;
    match.gameId = other.name;
    SendToAll(EventWith(match));
}

std::vector<std::string> HostedRoom::Players() const {
    std::vector<std::string> uids;
    for (auto& [number, actor] : actors) {
        if (!actor.uid.empty()) uids.push_back(actor.uid);
    }
    return uids;
}

int HostedRoom::NumberOf(const std::string& uid) const {
    const auto found = std::ranges::find_if(actors, [&](auto& actor) { return actor.second.uid == uid; });
    return found == actors.end() ? 0 : found->first;
}
bool HostedRoom::HasPlace(const std::string& uid) const { return NumberOf(uid) != 0; }

}  // namespace vobrk
