#pragma once

#include <cstdint>
#include <deque>
#include <limits>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "engine/net/UdpSocket.h"
#include "net/taurel/Datagram.h"
#include "net/taurel/Delivery.h"
#include "server/Allowance.h"
#include "server/wire/LinkFaults.h"

namespace Corvane::Falvora::Server {

/// What the relay needs to know of the battles, and what it tells them.
class IBattleRoster {
public:
    virtual ~IBattleRoster() = default;
    /// The battle that he enters with this number, which only he was told; 0 if there is none.
    virtual int BattleBehind(int player, int pass) const = 0;
    /// The player who steers what belongs to nobody; 0 while there is none.
    virtual int MasterOf(int battle) const = 0;
    /// The player speaks for this participant: for himself, for the computer pilots that he flies,
    /// as master for what belongs to nobody.
    virtual bool SpeaksFor(int battle, int player, int participant) const = 0;
    /// The participant has come with this item.
    virtual bool Carries(int battle, int participant, int item) const = 0;
    /// His link has been silent for too long, or he sends more than anybody can take.
    virtual void OnLinkLost(int battle, int player) = 0;
};

/// Passes states and commands of battle entities between the clients of a battle, over UDP.
/// It keeps the newest state of everything, for whoever joins later.
class Relay {
public:
    Relay(const std::string& address, int port, const FaultRates& faults, std::optional<unsigned> seed,
          const Clock& clock);

    void SetRoster(IBattleRoster& roster) { _roster = &roster; }
    int Port() const { return _socket.Port(); }
    int Descriptor() const { return _socket.Descriptor(); }

    /// Receives, sends again what nobody acknowledged, gives up on who is silent.
    void Update();
    /// Links want their turn every few milliseconds.
    bool IsBusy() const { return !_links.empty() || !_faults.IsEmpty(); }

    /// Ends the player's link and what was his own. What he steered for others stays, for the next master.
    void Leave(int battle, int player);
    /// The next master steers from now on what the player did. He may hear of it late, and act in vain until then.
    void HandOver(int battle, int player);
    void Close(int battle);
    /// The aircraft and missiles of a computer pilot who has left.
    void DestroyAllOf(int battle, int participant);
    /// Seconds since the player's game has last been heard; infinite if it isn't linked.
    double SilenceOf(int battle, int player);
    /// Seconds since it was heard again after a pause. What it did meanwhile arrives late and out of order.
    double BackFor(int battle, int player);
    /// Seconds since a computer pilot has last moved.
    double PilotsRestFor(int battle);

    /// Clients forget where the entity was before this battle time (seconds).
    void PrepareTeleport(int battle, std::uint8_t entity, float battleTime);

private:
    using Message = Services::Taurel::MessageBuffer;
    using Command = Services::Taurel::TaurelCommand;
    using Header = Services::Taurel::DataHeader;
    using Bytes = std::vector<std::uint8_t>;

    struct Link {
        int battle;
        int player;
        Kite::UdpAddress address;
        Services::Taurel::ArrivalOrder arrivals;
        Services::Taurel::UnacknowledgedMessages unacknowledged;
        std::uint32_t reliableOrder = 0;  // the last one sent
        std::uint32_t unreliableOrder = 0;
        double heardAt = 0;
        double playedAt = 0;  // the last word of the game itself: a frozen one still acknowledges
        double backAt = -std::numeric_limits<double>::infinity();  // the end of its last pause
        Allowance datagrams{4000, 2000};                           // reliable ones, with their copies
        bool isWelcomed = false;
        bool isFormerMaster = false;
        bool isFlooding = false;
    };

    struct Entity {
        std::uint8_t id;
        int owner;       // who writes it; 0: the master, whoever he is
        bool isStatic;   // placed with the map
        Bytes creation;  // its length, then the creation data, as they were requested
        Bytes state;
        bool isWeakened = false;  // a mothership; no state tells it

        /// To which participant it belongs in the battle.
        int Participant() const;
        bool IsAircraft() const;
        /// A computer pilot's aircraft, which this master steers.
        bool IsFlownFor(int master) const;
        /// No pilot's: ships with their guns, air defence, the UFO, and what they fire.
        bool IsOfMap() const;
        bool IsProjectile() const;  // a pilot's
    };

    struct Battle {
        explicit Battle(double begin);
        double begin;
        std::vector<Link*> links;
        std::vector<Entity> entities;  // in order of creation
        std::vector<Entity> fallen;    // what belonged to the map and is gone: nobody may make it again
        std::deque<std::uint8_t> freeIds;
        double pilotsMovedAt = -std::numeric_limits<double>::infinity();

        Entity* Find(std::uint8_t id);
    };

    /// Whatever it holds, it harms nobody else.
    void ReceiveGuarded(std::span<const std::uint8_t> datagram, Kite::UdpAddress sender);
    void Receive(std::span<const std::uint8_t> datagram, Kite::UdpAddress sender);
    bool Greet(Message& message, Kite::UdpAddress sender);
    void TakeData(Link& link, Services::Taurel::PooledMessage message);
    void Handle(Link& link, Message& message);
    void Emit(Link& link, const Header& header, std::span<const std::uint8_t> request);
    void TakeState(Link& link, const Header& header, std::span<const std::uint8_t> state);
    void TakeHit(Link& link, const Header& header, Message& message);
    void Destroy(Battle& battle, int battleId, std::uint8_t entity);
    void RefuseEntity(Link& link, std::span<const std::uint8_t> request);
    void RefuseEnd(Link& link, const Entity& entity);
    void AssignStatic(Link& link, std::span<const std::uint8_t> ids);
    bool MakeRoom(Battle& battle, int battleId, const Entity& made);
    bool Writes(const Link& link, const Entity& entity) const;

    void Welcome(Link& link);
    void Introduce(Link& link, const Entity& entity);
    void Send(Link& link, const Header& header, std::initializer_list<std::span<const std::uint8_t>> payload);
    /// To all others of the battle.
    void PassOn(const Link& sender, const Header& header, std::span<const std::uint8_t> payload);
    void SendDatagram(std::span<const std::uint8_t> datagram, Kite::UdpAddress target);

    Link* FindLink(Kite::UdpAddress address);
    Link* FindLink(int battle, int player);
    Battle& BattleOf(int battle);
    /// In milliseconds.
    std::uint32_t TimeOf(int battle);
    double Now() const { return _clock.Seconds(); }

    const Clock _clock;
    Kite::UdpSocket _socket;
    IBattleRoster* _roster = nullptr;
    Services::Taurel::BufferPool _pool;
    LinkFaults _faults;
    std::map<Kite::UdpAddress, Link> _links;
    std::map<int, Battle> _battles;
    AllowanceOfEach _commands{800, 150};  // each is kept for all others until they have it
};

}  // namespace Corvane::Falvora::Server
