#include "battle/analytics/BattleAnalyticsCenter.h"

#include <algorithm>

#include "battle/analytics/BattlePerformanceMetrics.h"
#include "battle/bots/BotManager.h"
#include "battle/events/BattleEventsCenter.h"
#include "battle/projectiles/Projectile.h"
#include "core/PerformanceMetrics.h"
#include "core/settings/GraphicSettings.h"
#include "data/profile/PlayerProfile.h"
#include "data/tables/ChestsTable.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "services/analytics/AnalyticsReports.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Battle {

static void AppendToList(std::string& list, const std::string& entry) {
    list += (list.empty() ? "" : "/") + entry;
}

static float SumDamage(const std::vector<HitRef>& hits) {
    float sum = 0;
    for (const HitRef& hit : hits) sum += hit->Damage;
    return sum;
}

BattleAnalyticsCenter::BattleAnalyticsCenter(BattleEventsCenter& battleEvents, BotManager& botManager,
                                             PlayerProfile& profile, Updater& updater, RoomManager& room,
                                             BattleUnitsHolder& unitsHolder, BattleSettings& battleSettings,
                                             AnalyticsService& analytics, ChestsTable& chests, WeaponTable& weapons)
    : _analytics(analytics),
      _battleSettings(battleSettings),
      _unitsHolder(unitsHolder),
      _battleEvents(battleEvents),
      _room(room),
      _profile(profile),
      _botManager(botManager),
      _chests(chests),
      _weapons(weapons) {
    _unitsHolder.OnPlayerUpdated.Subscribe(this, &BattleAnalyticsCenter::OnPlayerUpdated);
    Projectile::OnProjectileCreated().Subscribe(this, &BattleAnalyticsCenter::OnProjectileCreated);
    _battleEvents.OnKill.Subscribe(this, &BattleAnalyticsCenter::OnKill);
    _room.OnBattleFinished.Subscribe(this, &BattleAnalyticsCenter::OnBattleFinished);
    updater.StartUpdate(this);
}

void BattleAnalyticsCenter::SetPeroformanceMetrics(BattlePerformanceMetrics& battlePerformance,
                                                   PerformanceMetrics& perfrmanceMetrics) {
    _battlePerformance = &battlePerformance;
    _performance = &perfrmanceMetrics;
}

void BattleAnalyticsCenter::Dispose() {
    if (!_room.Finished()) {
        LogResults(nullptr);
        LogPerformance();
    }
    _battleSettings.LogFirstBattle = false;
}

// ---- what happens ----

void BattleAnalyticsCenter::Update(float deltaTime) {
    _timer += deltaTime;
    if (_timer - _lastTimerLog <= TIMER_LOG_PERIOD || !_battleSettings.LogFirstBattle) return;
    _lastTimerLog += TIMER_LOG_PERIOD;
    LogStep(FormatText("fb_{0}", int(_lastTimerLog)));
}

void BattleAnalyticsCenter::OnPlayerUpdated(Unit* prev, Unit& current) {
    if (prev) {
        StopWatching(*prev);
    } else if (_performance) {
        _battlePerformance->StartTracking();
        _performance->StartTracking();
    }
    current.Data()->Battle().OnOutcomingHit.Subscribe(this, &BattleAnalyticsCenter::OnPlayerOutgoingHit);
    current.EventsManager().OnSpawn.Subscribe(this, &BattleAnalyticsCenter::OnPlayerSpawn);
}

void BattleAnalyticsCenter::StopWatching(Unit& player) {
    player.Data()->Battle().OnOutcomingHit.Unsubscribe(this, &BattleAnalyticsCenter::OnPlayerOutgoingHit);
    player.EventsManager().OnSpawn.Unsubscribe(this, &BattleAnalyticsCenter::OnPlayerSpawn);
}

void BattleAnalyticsCenter::OnProjectileCreated(Projectile& projectile) {
    const Unit* owner = projectile.Owner();
    if (owner && owner->Data()->Status().isLocalPlayer) LogStepOnce(_firstShoot, "fb_first_shoot");
}

void BattleAnalyticsCenter::OnKill(Unit& victim, int, const std::vector<int>&, KillType) {
    if (!victim.Data()->Status().isLocalPlayer) return LogStepOnce(_firstKill, "fb_first_kill");
    LogStep("fb_death");
    if (!victim.AircraftData()) return Log::Error("Victim aircraft is NULL!");
    LogDeath(victim);
}

void BattleAnalyticsCenter::OnBattleFinished(const std::shared_ptr<BattleResult>& result) {
    LogStep("fb_finish_battle");
    LogResults(result.get());
    LogPerformance();
}

void BattleAnalyticsCenter::LogStep(const std::string& step) {
    if (_battleSettings.LogFirstBattle) _analytics.LogFirstBattleEvent(step);
}

void BattleAnalyticsCenter::LogStepOnce(bool& isDue, const std::string& step) {
    if (_battleSettings.LogFirstBattle && std::exchange(isDue, false)) LogStep(step);
}

// ---- a death ----

static void AddUpWeapons(PlayerDeath& report, const Aircraft& aircraft, const std::vector<HitRef>& hits) {
    Dictionary<int, const Weapon*> weapons;  // by key
    const Weapon* cannon = nullptr;
    for (const auto& [slotId, weapon] : aircraft.Weapons) {
        if (!weapon || weapons.Contains(weapon->Key())) continue;
        weapons.Add(weapon->Key(), weapon.get());
        if (slotId == "Cannon") cannon = weapon.get();
    }
    Dictionary<int, float> damages;  // by key, in the order of their first hits
    for (const HitRef& hit : hits) {
        if (cannon && hit->WeaponKey == cannon->Key()) {
            report.OutgoingDamageCannon += hit->Damage;
        } else if (weapons.Contains(hit->WeaponKey)) {
            damages[hit->WeaponKey] += hit->Damage;
        }
    }
    for (const auto& [key, damage] : damages) {
        AppendToList(report.Weapons, weapons.At(key)->Name());
        AppendToList(report.Damages, NumberText(damage));
    }
    report.CannonName = cannon ? cannon->Name() : "NONE";
}

void BattleAnalyticsCenter::LogDeath(Unit& victim) {
    const Aircraft& aircraft = *victim.AircraftData()->Profile();
    const BattleData& life = victim.Data()->Battle();
    PlayerDeath report;
    report.BattleId = _room.BattleId();
    AddUpWeapons(report, aircraft, life.OutcomingHits());
    report.AircraftName = aircraft.Name();
    report.IncomingDamage = SumDamage(life.IncomingHits());
    report.OutgoingDamageTotal = SumDamage(life.OutcomingHits());
    report.LifeTime = victim.Data()->Status().LifeTime();
    report.KillsCount = _battleEvents.GetKillsCount(victim);
    report.DeathReason = life.LastHit() ? GetCauseOfDeath(*life.LastHit()) : NONE;
    report.KillTime = _room.PassedSeconds();
    for (const Ref<Unit>& unit : _unitsHolder.GetUnits())
        if (unit) ++(_room.GetPlayer(unit->UserId())->IsBot() ? report.BotsCount : report.PlayersCount);
    _analytics.LogDeath(report);
}

std::string BattleAnalyticsCenter::GetCauseOfDeath(const HitData& finalBlow) const {
    switch (finalBlow.WeaponKey) {
        case HitData::SELF_DESTROY:
            return "intended_self_destruction";
        case HitData::BORDER:
            return "deserted";
        case HitData::EFFECT_DAMAGE_ID:
            return "other_area";
        case HitData::COLLISION_DAMAGE_ID:
            return "hit_the_ground";
    }
    const std::string prefix = finalBlow.AttackerId >= 1 ? "player_" : "npc_";
    if (finalBlow.WeaponKey <= 0) return prefix + "unknown_" + std::to_string(finalBlow.WeaponKey);
    const auto weapon = _weapons.GetStaticData(finalBlow.WeaponKey);
    if (!weapon) return prefix + "unknown";
    switch (weapon->Behaviour) {
        case ProjectileBehaviourType::Cannon:
            return prefix + "gunnery";
        case ProjectileBehaviourType::Missile:
            return prefix + "missile";
        case ProjectileBehaviourType::Rocket:
            return prefix + "rocket";
        case ProjectileBehaviourType::Bomb:
            return prefix + "bomb";
        default:
            return prefix + EnumToText(weapon->Behaviour);
    }
}

// ---- the end ----

static int SumRewards(const UserBattleResult* result, RewardType type) {
    if (!result) return 0;
    int sum = 0;
    for (const auto& reward : result->Rewards)
        if (reward->RewardType == type) sum += reward->CountValue();
    return sum;
}

void BattleAnalyticsCenter::LogResults(const BattleResult* result) {
    const auto me = _room.TryGetPlayer(_profile.Id());
    if (!me) return;  // he has left before the room's first state came
    const UserBattleResult* selfResult = result ? result->GetBattleResultOf(me->Id()) : nullptr;
    FinishedBattle report;
    report.RoomBattleId = _room.BattleId();
    report.FirstBattle = _battleSettings.LogFirstBattle;
    report.Map = _battleSettings.mapName;
    report.Mode = EnumToText(_battleSettings.Mode);
    report.Duration = int(RoundHalfToEven(_timer / 10)) * 10;
    report.FinishReason = result ? "normal" : "quit";
    report.Assists = me->AssistCount();
    report.Kills = me->KillCount();
    report.Deaths = me->DeathCount();
    report.Team = me->Team();
    report.JoinTime = std::max(0, int(RoundHalfToEven(float(_room.PassedSeconds()) - _timer)));
    report.BotsCount = CountBots(result);
    report.Difficulty = _botManager.CalculateDifficultyOfBot(0);
    AddUpLives(report);
    for (const auto& aircraft : me->Aircrafts()) AppendToList(report.OwnedAircrafts, aircraft->ShortName());
    report.Result = result ? EnumToText(result->Outcome) : NONE;
    report.SoftReward = SumRewards(selfResult, RewardType::Soft);
    report.ExpReward = SumRewards(selfResult, RewardType::Experience);
    report.ChestReward = GetChestsNames(selfResult);
    _analytics.LogFinishBattle(report);
}

void BattleAnalyticsCenter::AddUpLives(FinishedBattle& report) const {
    BattleUnitsHolder::DeadUnitList lives = _unitsHolder.GetDeadUnitsById(_profile.Id());
    for (const Ref<Unit>& unit : _unitsHolder.GetUnitsById(_profile.Id()))
        if (unit) lives.push_back(unit->Data());

    for (const auto& life : lives) {
        report.OutgoingDamage += SumDamage(life->Battle().OutcomingHits());
        report.IncomingDamage += SumDamage(life->Battle().IncomingHits());
        for (const HitRef& hit : life->Battle().OutcomingHits()) {
            const auto target = _room.TryGetPlayer(hit->TargetId);
            if (target && !target->Motherships().empty()) report.MothershipDamage += hit->Damage;
        }
        if (auto* aircraft = dynamic_cast<AircraftUnitData*>(life.get()))
            AppendToList(report.UsedAircrafts, aircraft->Profile()->ShortName());
    }
}

int BattleAnalyticsCenter::CountBots(const BattleResult* result) const {
    return int(std::ranges::count_if(_room.AllProfiles(), [result](const auto& participant) {
        const auto isHis = [&](const auto& entry) { return entry->UserId == participant->Id(); };
        return participant->IsBot() && (!result || std::ranges::any_of(result->UserResults, isHis));
    }));
}

std::string BattleAnalyticsCenter::GetChestsNames(const UserBattleResult* selfResults) const {
    if (!selfResults) return NONE;
    std::string names;
    for (const auto& reward : selfResults->Rewards) {
        if (reward->RewardType != RewardType::Chest) continue;
        const Chest* chest = _chests.TryGetChest(reward->DataValue1);
        AppendToList(names, chest ? chest->Name() : "");
        if (!chest)
            Log::Error(FormatText("Couldn't find chest with id {0} for battle reward analytics.", reward->DataValue1));
    }
    return names.empty() ? NONE : names;
}

void BattleAnalyticsCenter::LogPerformance() {
    if (!_performance) return;
    const auto setting = GraphicSettings::GetSettingValue;
    _analytics.LogBattlePerformance({.UniqueBattleId = _room.BattleId(),
                                     .FpsAverage = _performance->AverageFps(),
                                     .FpsMedian = _performance->GetMedianFps(),
                                     .FpsLowQuartile = _performance->LowerQuartileFps(),
                                     .FpsSpikesAmount = _performance->SpikesPerMinute(),
                                     .PingAverage = _battlePerformance->AveragePing(),
                                     .PingMax = _battlePerformance->HighestPing(),
                                     .ConnectionLagAmount = _battlePerformance->AmountOfLagsPerMinute(),
                                     .GraphicsLevel = GraphicsLevelType(setting(GraphicSettingsType::GraphicsLevel)),
                                     .PostProcessEnabled = setting(GraphicSettingsType::PostProcessing) == 1,
                                     .VsyncEnabled = setting(GraphicSettingsType::VerticalSync) == 1});
}

}  // namespace Corvane::Falvora::Battle
