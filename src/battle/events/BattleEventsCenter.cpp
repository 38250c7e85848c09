#include "battle/events/BattleEventsCenter.h"

#include <algorithm>

#include "battle/bots/BotManager.h"
#include "battle/modes/UfoService.h"
#include "battle/path/PathFlightManager.h"
#include "battle/projectiles/Projectile.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

/// The event for the `count`th in a row, of those that follow `first`, which stands for `firstCount`; none beyond them.
static std::optional<BattleEvent> StreakEvent(int count, BattleEvent first, int firstCount, int lastCount) {
    if (count < firstCount || count > lastCount) return std::nullopt;
    return static_cast<BattleEvent>(int(first) + count - firstCount);
}

static void ReportUnexpected(ProjectileBehaviourType behaviour) {
    Log::Information("Unexpected weapon behaviour: " + EnumToText(behaviour));
}

void BattleEventsCenter::Init(BattleUnitsHolder& unitsHolder, PlayerProfile& profile, ItemKeyMapper& keyMapper,
                              StructureTable& structureTable, AirDefenceTable& airDefenceTable,
                              WeaponTable& weaponTable, PathFlightManager& pathFlightManager, BotManager& botsManager,
                              RoomManager& roomManager, IBattleEventsSyncronizer& dynamicServer) {
    _unitsHolder = &unitsHolder;
    _profile = &profile;
    _keyMapper = &keyMapper;
    _structureTable = &structureTable;
    _airDefenceTable = &airDefenceTable;
    _weaponTable = &weaponTable;
    _botsManager = &botsManager;
    _roomManager = &roomManager;
    _network = &dynamicServer;

    _roomManager->OnBattleFinished.Subscribe(this, &BattleEventsCenter::OnBattleFinished);
    pathFlightManager.OnUnitPassedPoint.Subscribe(this, &BattleEventsCenter::OnUnitPassedPoint);
    _network->OnBattleEvent.Subscribe(this, &BattleEventsCenter::OnBattleEvent);
    _unitsHolder->OnUnitAdded.Subscribe(this, &BattleEventsCenter::OnUnitAdded);
    Projectile::OnProjectileCreated().Subscribe(this, &BattleEventsCenter::OnProjectileCreated);
    Projectile::OnProjectileRemoved().Subscribe(this, &BattleEventsCenter::OnProjectileRemoved);
}

int BattleEventsCenter::GetKillsCount(const std::shared_ptr<UnitData>& unit) const {
    const int* count = _killsCount.Find(unit);
    return count ? *count : 0;
}

// ---- to the server and back ----

/// After he has left, the battle goes on for a moment until its scene is gone, and after its end behind the result; the
/// server would refuse to hear of that.
bool BattleEventsCenter::IsEnabled(BattleEvent event) const {
    const bool isTooLate = _roomManager->Finished() && event != BattleEvent::Survivor;
    return _roomManager->IsInRoom() && !isTooLate && std::ranges::count(_roomManager->BattleEvents(), event) > 0;
}

// The server knows no user with a negative id.
void BattleEventsCenter::Send(BattleEvent event, int source) {
    if (IsEnabled(event) && source >= 0) _network->SendBattleEvent(event, source);
}

void BattleEventsCenter::Send(BattleEvent event, int source, int target) {
    if (IsEnabled(event) && source >= 0 && target >= 0) _network->SendBattleEvent(event, source, target);
}

void BattleEventsCenter::OnBattleEvent(const std::shared_ptr<BattleEventData>& data) {
    const int userId = data->EventId == BattleEvent::Death ? data->Sender : data->Target;
    const auto participant = _roomManager->TryGetPlayer(userId);
    if (!participant) return Log::Warning("A battle event came for the unknown user " + std::to_string(userId));
    if (data->EventId == BattleEvent::Kill && !HasAnybodyKilled()) _firstKiller = userId;
    participant->UpdateStatistics(*data);
    OnPlayerEvent(participant, data->EventId);
}

bool BattleEventsCenter::IsFlownHere(const Unit& unit) const {
    return unit.Data()->Status().isLocalPlayer || _botsManager->BotHasUnits(unit.UserId());
}

// ---- deaths ----

/// A unit is announced again when it goes on in another hand, but it dies only once.
void BattleEventsCenter::OnUnitAdded(Unit& unit) {
    unit.EventsManager().OnDie.Unsubscribe(this, &BattleEventsCenter::OnUnitDie);
    unit.EventsManager().OnDie.Subscribe(this, &BattleEventsCenter::OnUnitDie);
}

void BattleEventsCenter::OnUnitDie(Unit& victim) {
    victim.EventsManager().OnDie.Unsubscribe(this, &BattleEventsCenter::OnUnitDie);
    try {
        ProcessDeath(Examine(victim));
    } catch (const std::exception& error) {
        Log::Error(std::string("Unhandled exception: ") + KindOf(error) + ": " + error.what());
    }
}

void BattleEventsCenter::ProcessDeath(const Death& death) {
    if (!death.IsSelfKill() && death.killer) ++_killsCount[death.killer];
    UpdateStreaks(death);
    const bool isRevenge = UpdateRevengeTable(death);
    if (IsFlownHere(death.victim)) {
        SendBasicKillEvents(death);
        SendConditionalKillEvents(death);
        if (isRevenge) Send(BattleEvent::Revenge, death.victimId, death.killerId);
        SendWeaponKillEvent(death);
    }
    CheckFirstBlood(death);
    SendStructureKillEvents(death);
    if (death.killerId == _profile->Id() && UfoService::IsUfo(death.victim))
        Send(BattleEvent::UfoShotDown, death.killerId);
    OnKill(death.victim, death.killerId, death.assists, death.Type());
}

BattleEventsCenter::Death BattleEventsCenter::Examine(Unit& victim) const {
    const BattleData& battle = victim.Data()->Battle();
    const HitRef deciding = battle.LastHit();
    if (!deciding) throw InvalidOperationError(victim.Object().Name() + " has died without a hit");

    const int killerId = deciding->AttackerId;
    std::vector<int> assists;
    for (const HitRef& hit : battle.IncomingHits()) {
        const int attacker = hit->AttackerId;
        if (attacker != killerId && attacker != victim.UserId() && std::ranges::count(assists, attacker) == 0)
            assists.push_back(attacker);
    }
    return {
        victim, victim.UserId(), killerId, LastUnitOf(killerId), std::move(assists), FindWeapon(deciding->WeaponKey)};
}

std::shared_ptr<UnitData> BattleEventsCenter::LastUnitOf(int userId) const {
    if (const Unit* unit = _unitsHolder->GetAnyUnitOf(userId)) return unit->Data();
    const auto& destroyed = _unitsHolder->GetDeadUnitsById(userId);
    return destroyed.empty() ? nullptr : destroyed.back();
}

BattleEventsCenter::KillWeaponInfo BattleEventsCenter::FindWeapon(int key) const {
    const TableId table = key < 0 ? TableId::None : _keyMapper->GetTableIdForItem(key);
    switch (table) {
        case TableId::AirDefence:
            return {_airDefenceTable->GetStaticData(key), table, key};
        case TableId::Structures:
            return {_structureTable->GetStaticData(key), table, key};
        case TableId::Weapons:
            return {_weaponTable->GetStaticData(key), table, key};
        default:
            return {nullptr, table, key};
    }
}

std::optional<ProjectileBehaviourType> BattleEventsCenter::KillWeaponInfo::Behaviour() const {
    return KilledByWeapon() && Weapon ? std::optional(Weapon->Behaviour) : std::nullopt;
}

KillType BattleEventsCenter::Death::Type() const {
    if (IsSelfKill()) return KillType::SelfKill;
    if (const auto behaviour = weapon.Behaviour(); behaviour && IsOfAircraft()) {
        switch (*behaviour) {
            case ProjectileBehaviourType::Cannon:
                return KillType::GunKill;
            case ProjectileBehaviourType::Missile:
            case ProjectileBehaviourType::Rocket:
            case ProjectileBehaviourType::Bomb:
                return KillType::RocketKill;
        }
        ReportUnexpected(*behaviour);
        return KillType::None;
    }
    const bool isFromGround = weapon.TableId == TableId::AirDefence || weapon.TableId == TableId::Motherships;
    return isFromGround ? KillType::GroundKill : KillType::None;
}

/// 0 if its cannon has never hit.
float BattleEventsCenter::LastCannonHitTime(Unit& shooter) const {
    const std::vector<HitRef>& hits = shooter.Data()->Battle().OutcomingHits();
    for (auto hit = hits.rbegin(); hit != hits.rend(); ++hit) {
        const KillWeaponInfo weapon = FindWeapon((*hit)->WeaponKey);
        if (weapon.Behaviour() == ProjectileBehaviourType::Cannon) return (*hit)->Timestamp;
        if (weapon.KilledByWeapon() && !weapon.Weapon)
            Log::Information(FormatText("Unsupported tableId {0}!", EnumToText(weapon.TableId)));
    }
    return 0;
}

// ---- streaks ----

void BattleEventsCenter::PlayerStreakInfo::Continue(int& streak, float& lastTime) {
    streak = Time::Now() - lastTime > STREAK_RESET_TIME ? 1 : streak + 1;
    lastTime = Time::Now();
}

void BattleEventsCenter::UpdateStreaks(const Death& death) {
    if (death.victim.Data()->Status().isLocalPlayer) _selfCannonStreak = _selfMissileStreak = 0;
    _luredMissiles.Remove(death.victimId);
    if (PlayerStreakInfo* victim = _streakInfo.Find(death.victimId)) victim->OnUnitDeath();
    if (death.IsSelfKill() || !death.IsOfAircraft()) return;

    _streakInfo[death.killerId].OnKill();
    for (int assistant : death.assists) _streakInfo[assistant].OnAssist();

    if (death.killerId != _profile->Id()) return;
    const auto behaviour = death.weapon.Behaviour();
    if (behaviour == ProjectileBehaviourType::Cannon) {
        ContinueSelfStreak(_selfCannonStreak, BattleEvent::CannonStreak1);
    } else if (behaviour == ProjectileBehaviourType::Missile || behaviour == ProjectileBehaviourType::Rocket) {
        ContinueSelfStreak(_selfMissileStreak, BattleEvent::MissileStreak1);
    }
}

void BattleEventsCenter::ContinueSelfStreak(int& streak, BattleEvent first) {
    if (const auto event = StreakEvent(++streak, first, 1, 5)) Send(*event, _profile->Id());
}

/// Of all, since whoever flies the killer reports it when his turn comes, and in between the master may change.
bool BattleEventsCenter::UpdateRevengeTable(const Death& death) {
    if (death.IsSelfKill()) return false;
    _revengeTable.insert({death.killerId, death.victimId});
    return _revengeTable.erase({death.victimId, death.killerId}) > 0;
}

// ---- what the victim's client reports ----

void BattleEventsCenter::SendBasicKillEvents(const Death& death) {
    const auto sendStreakOr = [&](std::optional<BattleEvent> streak, BattleEvent single, int userId) {
        streak ? Send(*streak, userId) : Send(single, death.victimId, userId);
    };
    Send(BattleEvent::Death, death.victimId);
    if (!death.IsSelfKill()) {
        Send(BattleEvent::ScoreKill, death.victimId, death.killerId);
        if (const PlayerStreakInfo* killer = _streakInfo.Find(death.killerId))
            sendStreakOr(StreakEvent(killer->KillStreak, BattleEvent::KillStreak2, 2, 6), BattleEvent::Kill,
                         death.killerId);
    }
    for (int userId : death.assists) {
        if (const PlayerStreakInfo* assistant = _streakInfo.Find(userId))
            sendStreakOr(StreakEvent(assistant->AssistStreak, BattleEvent::AssistStreak2, 2, 5), BattleEvent::Assist,
                         userId);
    }
    if (!death.weapon.KilledByWeapon() || death.IsSelfKill()) Send(BattleEvent::SelfKill, death.victimId);
}

void BattleEventsCenter::SendConditionalKillEvents(const Death& death) {
    constexpr float LowHealth = 0.15f, HighSpeed = 0.9f;  // shares of the most
    if (death.IsSelfKill()) return;
    const auto send = [&](BattleEvent event) { Send(event, death.victimId, death.killerId); };

    if (Time::Now() - LastCannonHitTime(death.victim) <= CANNON_FIRING_TIME) send(BattleEvent::CannonShooterKill);
    if (!death.killer) return;
    if (death.killer->Status().IsDead) {
        send(BattleEvent::NecroKill);
    } else if (death.killer->Status().CurrentHealthPercent() <= LowHealth) {
        send(BattleEvent::LowHitpointsKill);
    }
    auto* aircraft = dynamic_cast<AircraftUnitData*>(death.killer.get());
    if (aircraft && aircraft->Flight()->SpeedModulo >= HighSpeed * aircraft->PhysicalData().MaxSpeed)
        send(BattleEvent::FastKiller);
}

void BattleEventsCenter::SendWeaponKillEvent(const Death& death) {
    const auto behaviour = death.weapon.Behaviour();
    if (death.IsSelfKill() || !behaviour) return;
    switch (*behaviour) {
        case ProjectileBehaviourType::Cannon:
            return Send(BattleEvent::CannonKill, death.victimId, death.killerId);
        case ProjectileBehaviourType::Missile:
            return Send(BattleEvent::MissileKill, death.victimId, death.killerId);
        case ProjectileBehaviourType::Rocket:
            return Send(BattleEvent::RocketKill, death.victimId, death.killerId);
        case ProjectileBehaviourType::Bomb:
            return Send(BattleEvent::BombKill, death.victimId, death.killerId);
    }
    ReportUnexpected(*behaviour);
}

// ---- what others report ----

bool BattleEventsCenter::HasAnybodyKilled() const {
    return std::ranges::any_of(_roomManager->AllProfiles(), [](auto& participant) {
        return participant->PlanesKillCount() > 0 || participant->GetEventsCount(BattleEvent::FirstBlood) > 0;
    });
}

void BattleEventsCenter::CheckFirstBlood(const Death& death) {
    if (!_firstBlood || !IsEnabled(BattleEvent::FirstBlood)) return;
    if (death.killerId != _profile->Id() || !death.IsOfAircraft() || death.IsSelfKill()) return;
    // Over a bad line the server has counted this very kill before the victim is seen to die, and others after it.
    const bool isCounted = _firstKiller == death.killerId && !IsFlownHere(death.victim) &&
                           _roomManager->GetPlayer()->PlanesKillCount() == 1;
    if (!isCounted && HasAnybodyKilled()) return;
    _firstBlood = false;
    Send(BattleEvent::FirstBlood, death.killerId);
}

/// By the client that controls the victim.
void BattleEventsCenter::SendStructureKillEvents(const Death& death) {
    const Unit& victim = death.victim;
    const UnitControlType controlType = victim.Data()->Status().controlType;
    if (controlType == UnitControlType::StructureRemote || controlType == UnitControlType::MothershipRemote) return;
    const auto send = [&](BattleEvent event) { Send(event, _profile->Id(), death.killerId); };

    if (victim.StructureData() || victim.AirDefenceData()) send(BattleEvent::AirDefenceKill);
    if (victim.StructureData()) send(BattleEvent::MothershipCannonKill);
    if (victim.MothershipData()) send(BattleEvent::MothershipKill);
}

// ---- missiles, checkpoints and the end ----

void BattleEventsCenter::OnProjectileCreated(Projectile& projectile) {
    if (projectile.Owner() && IsFlownHere(*projectile.Owner()))
        projectile.OnTargetChanged.Subscribe(this, &BattleEventsCenter::OnProjectileTargetChanged);
}

void BattleEventsCenter::OnProjectileRemoved(Projectile& projectile) {
    projectile.OnTargetChanged.Unsubscribe(this, &BattleEventsCenter::OnProjectileTargetChanged);
}

void BattleEventsCenter::OnProjectileTargetChanged(Projectile& projectile, Target* previous, Target* current) {
    constexpr int MissilesForReward = 2;
    if (projectile.Detonated() || !previous || !previous->Unit() || !projectile.Owner()) return;
    if (projectile.Weapon()->LockRequired()) return;  // it follows the shooter's locks, whatever the chased one does
    const int shooterId = projectile.Owner()->UserId(), chasedId = previous->UserId();
    if (!current) {
        if (!previous->IsDead()) Send(BattleEvent::MissileAvoided, shooterId, chasedId);
    } else if (int& lured = _luredMissiles[chasedId]; ++lured == MissilesForReward) {
        lured = 0;
        Send(BattleEvent::TrapSuccess, shooterId, chasedId);
    }
}

void BattleEventsCenter::OnUnitPassedPoint(Unit& unit, PathFlightPoint&) {
    if (IsFlownHere(unit)) Send(BattleEvent::Checkpoint, unit.UserId());
}

void BattleEventsCenter::OnBattleFinished(const std::shared_ptr<BattleResult>& result) {
    const UserBattleResult* own = result->GetBattleResultOf(_profile->Id());
    if (!own) return;
    const int* deaths = own->Statistics.Find(BattleEvent::Death);
    if (!deaths || *deaths == 0) Send(BattleEvent::Survivor, _profile->Id());
}

}  // namespace Corvane::Falvora::Battle
