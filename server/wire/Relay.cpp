#include "server/wire/Relay.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "engine/base/Log.h"

namespace Corvane::Falvora::Server {

using namespace Kite;
using namespace Services::Taurel;

namespace {

/// Clients send a sign of life every second.
constexpr double LongestSilence = 15;
constexpr double Pause = 2.5;  // two of them may get lost
constexpr int DatagramsPerUpdate = 2000;
constexpr int BaseStateLength = 28;
constexpr int HitLength = 14;
constexpr std::size_t MostFallen = 64;       // a map has half as many guns
constexpr std::size_t LongestRequest = 107;  // what is sent back grows by the two ids
/// All in a battle share them.
constexpr std::size_t AllIds = 255;
/// Motherships, air defence and what they fire need some 30 of them.
constexpr std::size_t MostOfMap = 100;
/// Of one game: the quickest launcher has 45 rockets in the air at once, and others follow before they are down. A
/// master's computer pilots have hardly ten.
constexpr std::size_t MostProjectiles = 100;

template <class Value>
std::span<const std::uint8_t> RelayBytes(const Value& value) {
    return {reinterpret_cast<const std::uint8_t*>(&value), sizeof value};
}

/// Position, rotation and time; throws if one of them isn't finite or is missing.
void CheckState(std::span<const std::uint8_t> state) {
    Services::Taurel::MessageBuffer message(std::vector<std::uint8_t>(state.begin(), state.end()));
    message.ReadVector3();
    message.ReadVector3();
    message.ReadFloat();
}

}  // namespace

Relay::Battle::Battle(double begin) : begin(begin) {
    for (std::size_t id = 1; id <= AllIds; ++id) freeIds.push_back(std::uint8_t(id));
}

Relay::Entity* Relay::Battle::Find(std::uint8_t id) {
    const auto found =
        std::find_if(entities.begin(), entities.end(), [id](const Entity& entity) { return entity.id == id; });
    return found == entities.end() ? nullptr : &*found;
}

int Relay::Entity::Participant() const {
    constexpr std::size_t index = 2;  // behind the length and the type
    int participant = 0;
    if (creation.size() >= index + sizeof participant)
        std::memcpy(&participant, creation.data() + index, sizeof participant);
    return participant;
}

bool Relay::Entity::IsAircraft() const {
    return creation.size() > 1 && creation[1] == 0;
}

bool Relay::Entity::IsFlownFor(int master) const {
    return IsAircraft() && Participant() > 0 && Participant() != master;
}

bool Relay::Entity::IsOfMap() const {
    return Participant() < 0;
}

bool Relay::Entity::IsProjectile() const {
    return !isStatic && !IsOfMap() && !IsAircraft();
}

Relay::Relay(const std::string& address, int port, const FaultRates& faults, std::optional<unsigned> seed,
             const Clock& clock)
    : _clock(clock), _faults(faults, seed, clock) {
    _socket.Bind(address, port);
    _socket.SetBufferSizes(1 << 20);
}

Relay::Battle& Relay::BattleOf(int battle) {
    return _battles.try_emplace(battle, Now()).first->second;
}

std::uint32_t Relay::TimeOf(int battle) {
    const double begin = BattleOf(battle).begin;
    return std::uint32_t((Now() - begin) * 1000);
}

Relay::Link* Relay::FindLink(UdpAddress address) {
    const auto found = _links.find(address);
    return found == _links.end() ? nullptr : &found->second;
}

Relay::Link* Relay::FindLink(int battleId, int player) {
    const auto battle = _battles.find(battleId);
    if (battle == _battles.end()) return nullptr;
    const auto link = std::ranges::find(battle->second.links, player, &Link::player);
    return link == battle->second.links.end() ? nullptr : *link;
}

// What arrives.

void Relay::Update() {
    std::array<std::uint8_t, BufferPool::MESSAGE_BUFFER_SIZE + 1> datagram;
    UdpAddress sender;
    for (int taken = 0; taken < DatagramsPerUpdate; ++taken) {
        const std::optional<std::size_t> length = _socket.ReceiveFrom(datagram, sender, 0);
        if (!length) break;
        if (*length > BufferPool::MESSAGE_BUFFER_SIZE) continue;
        _faults.Carry({sender, true}, std::span(datagram).first(*length),
                      [this, sender](std::span<const std::uint8_t> arrived) { ReceiveGuarded(arrived, sender); });
    }

    std::vector<std::pair<int, int>> lost;
    for (auto& [address, link] : _links) {
        bool isSilent = Now() - link.heardAt > LongestSilence;
        try {
            link.unacknowledged.Resend(Now(), [&](Message& message) {
                // The client sets its clock by this one, so it has to tell the time at which it goes out.
                if (Command{message.ReadByte(ProtocolOffsets::COMMAND)} == Command::Welcome) {
                    const std::uint32_t time = TimeOf(link.battle);
                    std::copy_n(RelayBytes(time).begin(), sizeof time,
                                message.ByteArray().begin() + ProtocolOffsets::TIME);
                }
                SendDatagram(message.Written(), link.address);
            });
        } catch (const TaurelException&) {
            isSilent = true;
        }
        if (isSilent || link.isFlooding) lost.emplace_back(link.battle, link.player);
    }
    for (const auto& [battle, player] : lost) {
        _roster->OnLinkLost(battle, player);
        if (FindLink(battle, player)) Leave(battle, player);
    }
    _faults.Update();
    _socket.Flush();
}

void Relay::ReceiveGuarded(std::span<const std::uint8_t> datagram, UdpAddress sender) {
    try {
        Receive(datagram, sender);
    } catch (const MalformedMessageError&) {
        // As good as lost.
    } catch (const std::exception& error) {
        Log::Error(std::string("A datagram of the battle link has failed: ") + error.what());
    }
}

void Relay::Receive(std::span<const std::uint8_t> datagram, UdpAddress sender) {
    PooledMessage message = _pool.AllocateBuffer();
    message->WriteBytes(datagram);
    if (!IsLongEnough(*message) || !HasOurVersion(*message)) return;

    const TaurelFlags flags{message->ReadByte(ProtocolOffsets::FLAGS)};
    if (Has(flags, TaurelFlags::Refused)) return;  // only a server says that
    Link* link = FindLink(sender);
    if (!link) {
        const bool isControl =
            Has(flags, TaurelFlags::Heartbeat | TaurelFlags::Pong | TaurelFlags::Ping | TaurelFlags::Acknowledge);
        if (isControl || !Has(flags, TaurelFlags::Reliable) || !Greet(*message, sender)) return;
        link = FindLink(sender);
    }
    link->heardAt = Now();
    if (!Has(flags, TaurelFlags::Acknowledge)) {
        if (Now() - link->playedAt > Pause) link->backAt = Now();
        link->playedAt = Now();
    }
    if (Has(flags, TaurelFlags::Heartbeat) || Has(flags, TaurelFlags::Pong)) return;
    if (Has(flags, TaurelFlags::Ping)) {
        message->ByteArray()[ProtocolOffsets::FLAGS] = std::uint8_t(TaurelFlags::Pong);
        return SendDatagram(message->Written(), sender);
    }
    if (Has(flags, TaurelFlags::Acknowledge))
        return link->unacknowledged.Acknowledge(message->ReadUint(ProtocolOffsets::ORDER));
    TakeData(*link, std::move(message));
}

/// The first words of a stranger. False if he isn't expected in this battle.
bool Relay::Greet(Message& message, UdpAddress sender) {
    if (DataHeader::ReadFrom(message).Command != Command::HiThere) return false;
    const int player = message.ReadInt();
    const int battle = _roster->BattleBehind(player, message.ReadInt());
    if (battle == 0) {
        SendDatagram(MakeRefusal(), sender);
        return false;
    }
    if (FindLink(battle, player)) Leave(battle, player);
    Link& link = _links.emplace(sender, Link{battle, player, sender, {}, {}, 0, 0, Now(), Now()}).first->second;
    BattleOf(battle).links.push_back(&link);
    return true;
}

void Relay::TakeData(Link& link, PooledMessage message) {
    const DataHeader header = DataHeader::ReadFrom(*message);
    if (!Has(header.Flags, TaurelFlags::Reliable)) {
        if (link.arrivals.TakeUnreliable(header.Order, header.EntityId)) Handle(link, *message);
        return;
    }
    if (link.isFlooding || !link.datagrams.Take(Now())) return;  // as good as lost: there are more copies of it
    SendDatagram(MakeAcknowledgement(header.Flags, header.Order), link.address);
    try {
        link.arrivals.TakeReliable(header.Order, std::move(message), [&](PooledMessage next) {
            link.isFlooding |= !_commands.Take(link.player, Now());
            if (!link.isFlooding) Handle(link, *next);
        });
    } catch (const TaurelException& error) {
        Log::Information("Player " + std::to_string(link.player) + " on the battle link: " + error.what());
    }
}

void Relay::Handle(Link& link, Message& message) {
    const DataHeader header = DataHeader::ReadFrom(message);
    const std::span<const std::uint8_t> payload = message.Written().subspan(ProtocolOffsets::HEADER_LENGTH);
    Battle& battle = BattleOf(link.battle);
    Entity* entity = battle.Find(header.EntityId);
    try {
        switch (header.Command) {
            case Command::HiThere:
                return Welcome(link);
            case Command::PleaseEmit:
            case Command::PleaseEmitOwnerless:
                return Emit(link, header, payload);
            case Command::PleaseAssignStaticEntities:
                return AssignStatic(link, payload);
            case Command::ObjectState:
                return TakeState(link, header, payload);
            case Command::Hit:
                return TakeHit(link, header, message);
            case Command::Die:
            case Command::Spawn:
            case Command::UseRocketTrap:
            case Command::MothershipWeakened:
                if (!entity || !Writes(link, *entity)) return;
                entity->isWeakened |= header.Command == Command::MothershipWeakened;
                return PassOn(link, header, {});
            case Command::PleaseDestroy:
                if (!entity) return;
                return Writes(link, *entity) ? Destroy(battle, link.battle, header.EntityId) : RefuseEnd(link, *entity);
            default:
                return;
        }
    } catch (const MalformedMessageError& error) {
        Log::Information("Player " + std::to_string(link.player) + " on the battle link: " + error.what());
    }
}

bool Relay::Writes(const Link& link, const Entity& entity) const {
    return entity.owner != 0 ? entity.owner == link.player : _roster->MasterOf(link.battle) == link.player;
}

// Entities.

void Relay::Emit(Link& link, const Header& header, std::span<const std::uint8_t> request) {
    Battle& battle = BattleOf(link.battle);
    const std::size_t creationLength = request.empty() ? 0 : std::size_t{request[0]} + 1;
    if (request.size() > LongestRequest || request.size() < creationLength + BaseStateLength)
        return Log::Information("Player " + std::to_string(link.player) + " asks for an entity that can't be");
    CheckState(request.subspan(creationLength));
    const int owner = header.Command == Command::PleaseEmit ? link.player : 0;
    Entity made{0, owner, false, Bytes(request.begin(), request.begin() + std::ptrdiff_t(creationLength)),
                Bytes(request.begin() + std::ptrdiff_t(creationLength), request.end())};
    const int participant = made.Participant();
    const bool staysForGood = owner == 0 && !made.IsOfMap();  // though its pilot leaves
    if (staysForGood || !Writes(link, made) ||
        (participant != 0 && !_roster->SpeaksFor(link.battle, link.player, participant))) {
        RefuseEntity(link, request);
        return Log::Information("Player " + std::to_string(link.player) + " asks for an entity of somebody else");
    }

    // A pilot flies one aircraft at a time. A new master may ask for another before he has heard of the first.
    const auto former = std::ranges::find_if(battle.entities, [&](const Entity& other) {
        return made.IsAircraft() && other.IsAircraft() && other.Participant() == participant;
    });
    if (former != battle.entities.end()) Destroy(battle, link.battle, former->id);

    if (!MakeRoom(battle, link.battle, made)) {
        RefuseEntity(link, request);
        return Log::Information("Player " + std::to_string(link.player) + " leaves no room for others");
    }

    // The id that was free for the longest: late states of its former owner may still be on their way.
    const std::uint8_t id = made.id = battle.freeIds.front();
    battle.freeIds.pop_front();
    battle.entities.push_back(std::move(made));
    for (Link* other : battle.links) {
        Send(*other, {TaurelFlags::Reliable, 0, header.Time, id, Command::Emitted},
             {RelayBytes(owner), RelayBytes(link.player), request});
    }
}

void Relay::AssignStatic(Link& link, std::span<const std::uint8_t> ids) {
    if (ids.empty() || ids.size() != std::size_t{ids[0]} + 1) return;
    Battle& battle = BattleOf(link.battle);
    if (battle.freeIds.size() < AllIds) return;  // somebody else was faster
    if (ids[0] > MostOfMap) return;              // no map has so many
    for (const std::uint8_t id : ids.subspan(1)) {
        if (std::erase(battle.freeIds, id) > 0) battle.entities.push_back({id, 0, true, {}, {}});
    }
}

/// Nobody goes without because others have much in the air: who has too many projectiles loses his oldest, and when all
/// ids are taken, whoever has the most does. False if the map is full or all that is left are aircraft.
bool Relay::MakeRoom(Battle& battle, int battleId, const Entity& made) {
    // What came with the map keeps its id when it is gone.
    const auto isPilots = [](const Entity& entity) { return !entity.isStatic && !entity.IsOfMap(); };
    const auto ofPilots = std::size_t(std::ranges::count_if(battle.entities, isPilots));
    if (made.IsOfMap() && AllIds - battle.freeIds.size() - ofPilots >= MostOfMap) return false;

    std::map<int, std::vector<std::uint8_t>> projectiles;  // by who steers them, the oldest first
    for (const Entity& entity : battle.entities)
        if (entity.IsProjectile()) projectiles[entity.owner].push_back(entity.id);
    const auto& own = projectiles[made.owner];
    if (made.IsProjectile() && own.size() >= MostProjectiles) Destroy(battle, battleId, own.front());
    if (!battle.freeIds.empty()) return true;

    const auto& most =
        std::ranges::max_element(projectiles, {}, [](const auto& each) { return each.second.size(); })->second;
    if (most.empty()) return false;
    Destroy(battle, battleId, most.front());
    return true;
}

void Relay::TakeState(Link& link, const Header& header, std::span<const std::uint8_t> state) {
    Entity* entity = BattleOf(link.battle).Find(header.EntityId);
    if (!entity) return;
    // Whoever assigned a static entity tells its first state, master or not.
    if (!Writes(link, *entity) && !(entity->isStatic && entity->state.empty())) return;
    // One day it has to fit into one datagram with the creation data.
    if (entity->creation.size() + state.size() > LongestRequest) return;
    CheckState(state);
    entity->state.assign(state.begin(), state.end());
    if (entity->IsFlownFor(link.player)) BattleOf(link.battle).pilotsMovedAt = Now();
    PassOn(link, header, state);
}

/// Either side tells of a hit by a weapon that the attacker has, and he who suffers it of anything else. A master who
/// is relieved is still being shot at by the pilots that he flies.
void Relay::TakeHit(Link& link, const Header& header, Message& message) {
    const std::span<const std::uint8_t> hit = message.Written().subspan(ProtocolOffsets::HEADER_LENGTH);
    const Entity* target = BattleOf(link.battle).Find(header.EntityId);
    const int attacker = message.ReadInt();
    const int weapon = message.ReadInt();
    const float damage = message.ReadFloat();
    if (!target || hit.size() != HitLength || damage < 0) return;
    const bool suffersIt = Writes(link, *target);
    const bool isTrue = weapon > 0 ? (suffersIt || _roster->SpeaksFor(link.battle, link.player, attacker)) &&
                                         _roster->Carries(link.battle, attacker, weapon)
                                   : suffersIt;
    if (isTrue) PassOn(link, header, hit);
}

void Relay::Destroy(Battle& battle, int battleId, std::uint8_t id) {
    // Whoever joins later has the map's own entities under their ids: nothing else may get them.
    if (const Entity* entity = battle.Find(id); entity && !entity->isStatic) {
        battle.freeIds.push_back(id);
        if (entity->owner == 0 && !entity->IsAircraft() && battle.fallen.size() < MostFallen)
            battle.fallen.push_back(*entity);
    }
    std::erase_if(battle.entities, [id](const Entity& entity) { return entity.id == id; });
    for (Link* link : battle.links)
        Send(*link, {TaurelFlags::Reliable, 0, TimeOf(battleId), id, Command::Destroyed}, {});
}

/// He has made it on his side, and only an answer ends it there.
void Relay::RefuseEntity(Link& link, std::span<const std::uint8_t> request) {
    constexpr std::uint8_t nobodys = 0;  // an id that is never given
    const std::uint32_t time = TimeOf(link.battle);
    Send(link, {TaurelFlags::Reliable, 0, time, nobodys, Command::Emitted},
         {RelayBytes(link.player), RelayBytes(link.player), request});
    Send(link, {TaurelFlags::Reliable, 0, time, nobodys, Command::Destroyed}, {});
}

/// It has ended on his side, while for all others it goes on: he gets it anew.
void Relay::RefuseEnd(Link& link, const Entity& entity) {
    if (!link.isFormerMaster || entity.isStatic) return;
    Send(link, {TaurelFlags::Reliable, 0, TimeOf(link.battle), entity.id, Command::Destroyed}, {});
    Introduce(link, entity);
}

// What goes out.

void Relay::Welcome(Link& link) {
    if (std::exchange(link.isWelcomed, true)) return;
    Battle& battle = BattleOf(link.battle);
    const auto made = std::size_t(std::ranges::count(battle.entities, false, &Entity::isStatic));  // a map has its own
    const auto count = std::uint8_t(std::min<std::size_t>(battle.fallen.size() + made, 255));
    Send(link, {TaurelFlags::Reliable, 0, TimeOf(link.battle), 0, Command::Welcome}, {RelayBytes(count)});
    for (const Entity& entity : battle.fallen) {
        Introduce(link, entity);
        Send(link, {TaurelFlags::Reliable, 0, TimeOf(link.battle), entity.id, Command::Destroyed}, {});
    }
    for (const Entity& entity : battle.entities) Introduce(link, entity);
}

void Relay::Introduce(Link& link, const Entity& entity) {
    const std::uint32_t time = TimeOf(link.battle);
    if (entity.isStatic) {
        if (!entity.state.empty())
            Send(link, {TaurelFlags::Reliable, 0, time, entity.id, Command::ObjectState}, {entity.state});
        return;
    }
    // Nobody's request: with his own id the client would look for one that it sent.
    const int requester = 0;
    Send(link, {TaurelFlags::Reliable, 0, time, entity.id, Command::Emitted},
         {RelayBytes(entity.owner), RelayBytes(requester), entity.creation, entity.state});
    if (entity.isWeakened) Send(link, {TaurelFlags::Reliable, 0, time, entity.id, Command::MothershipWeakened}, {});
}

void Relay::Send(Link& link, const Header& header, std::initializer_list<std::span<const std::uint8_t>> payload) {
    const bool isReliable = Has(header.Flags, TaurelFlags::Reliable);
    DataHeader own = header;
    own.Order = isReliable ? ++link.reliableOrder : ++link.unreliableOrder;
    PooledMessage message = _pool.AllocateBuffer();
    own.WriteTo(*message);
    for (const std::span<const std::uint8_t> part : payload) message->WriteBytes(part);
    if (!isReliable) return SendDatagram(message->Written(), link.address);
    message->Order = own.Order;
    link.unacknowledged.Add(std::move(message), Now(),
                            [&](const Message& next) { SendDatagram(next.Written(), link.address); });
}

void Relay::PassOn(const Link& sender, const Header& header, std::span<const std::uint8_t> payload) {
    Header told = header;
    // All other flags are between a client and this server.
    told.Flags = Has(header.Flags, TaurelFlags::Reliable) ? TaurelFlags::Reliable : TaurelFlags::None;
    for (Link* link : BattleOf(sender.battle).links)
        if (link != &sender) Send(*link, told, {payload});
}

void Relay::SendDatagram(std::span<const std::uint8_t> datagram, UdpAddress target) {
    _faults.Carry({target, false}, datagram, [this, target](std::span<const std::uint8_t> departing) {
        _socket.Post(departing, target);  // what can't go out is as lost as any other
    });
}

void Relay::PrepareTeleport(int battle, std::uint8_t entity, float battleTime) {
    for (Link* link : BattleOf(battle).links)
        Send(*link, {TaurelFlags::Reliable, 0, TimeOf(battle), entity, Command::PrepareTeleport},
             {RelayBytes(battleTime)});
}

// Leaving.

void Relay::Leave(int battleId, int player) {
    const auto battle = _battles.find(battleId);
    if (battle == _battles.end()) return;
    if (Link* link = FindLink(battleId, player)) {
        std::erase(battle->second.links, link);
        _links.erase(_links.find(link->address));
    }
    HandOver(battleId, player);
    for (const Entity& entity : std::vector(battle->second.entities))
        if (entity.owner == player) Destroy(battle->second, battleId, entity.id);
}

void Relay::HandOver(int battleId, int player) {
    const auto battle = _battles.find(battleId);
    if (battle == _battles.end()) return;
    if (Link* link = FindLink(battleId, player)) link->isFormerMaster = true;
    std::vector<std::uint8_t> ending;  // the missiles of those whom he steered, and the UFO
    for (Entity& entity : battle->second.entities) {
        if (entity.Participant() == player) continue;
        if (entity.owner != player) continue;
        if (entity.IsFlownFor(player)) {
            entity.owner = 0;
        } else {
            ending.push_back(entity.id);
        }
    }
    for (const std::uint8_t id : ending) Destroy(battle->second, battleId, id);
}

double Relay::PilotsRestFor(int battle) {
    const auto found = _battles.find(battle);
    return found == _battles.end() ? std::numeric_limits<double>::infinity() : Now() - found->second.pilotsMovedAt;
}

double Relay::SilenceOf(int battle, int player) {
    const Link* link = FindLink(battle, player);
    return link ? Now() - link->playedAt : std::numeric_limits<double>::infinity();
}

double Relay::BackFor(int battle, int player) {
    const Link* link = FindLink(battle, player);
    return link ? Now() - link->backAt : 0;
}

void Relay::DestroyAllOf(int battleId, int participant) {
    const auto battle = _battles.find(battleId);
    if (battle == _battles.end()) return;
    for (const Entity& entity : std::vector(battle->second.entities))
        if (entity.Participant() == participant) Destroy(battle->second, battleId, entity.id);
}

void Relay::Close(int battle) {
    std::erase_if(_links, [battle](const auto& entry) { return entry.second.battle == battle; });
    _battles.erase(battle);
}

}  // namespace Corvane::Falvora::Server
