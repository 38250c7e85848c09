/*
 * Turns reports about the game into named events with lists of keys and values for the event
 * analytics SDK. Most go through ReportPlayerEvent, which appends the player data kept from the
 * last UpdateGlobalData. Errors and the reports of login, profile creation, loading and device go
 * straight to the SDK, though LoadingStep adds the player's data once an id is known.
 * UpdateGlobalData also fills the SDK's own user attributes. Between two such updates the kept
 * balances follow the reported currency changes, and the next update overwrites them.
 */
#include "services/analytics/EventAnalyticsPartner.h"

#include "core/extensions/NumberExtensions.h"
#include "core/settings/PlayerPreferences.h"
#include "data/rewards/ChestRecords.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Services {

// Builds a path such as "shop/skin/red". Empty parts are left out together with their slash, so
// "shop", "" and "red" give "shop/red", and the result alone doesn't tell whether the second part
// is a type or a name. The action is taken by value because it is the text that grows and is
// returned.
static std::string ComposeItemId(std::string action, const std::string& itemType, const std::string& itemName) {
    for (const std::string* part : {&itemType, &itemName}) {
        if (!part->empty()) action += "/" + *part;
    }
    return action;
}

void EventAnalyticsPartner::Initialize() {
    if (_sdk.IsActivated()) return;  // the application has started anew within the same run
    // isUpdate is decided at this moment: an authorization platform already saved in the
    // preferences makes this an update, none makes it a new install. Saving one earlier in the
    // start than this call would make new players count as updates.
    _sdk.Activate({.apiKey = _settings.EventAnalyticsKey,
                   .sessionTimeoutSeconds = 300,
                   .tracksLocation = true,
                   .writesLogs = false,
                   .collectsInstalledApps = false,
                   .isUpdate = World::Need<Preferences>().Has(PlayerPreferences::AUTHORIZATION_PLATFORM)});
}

void EventAnalyticsPartner::ReportError(Text condition, LogLevel level) {
    // Other levels are dropped here and leave no trace in the analytics.
    if (level == LogLevel::Error) _sdk.ReportError(condition, {});
}

void EventAnalyticsPartner::ReportLoginResult(bool success) {
    _sdk.ReportEvent("login", {{"success", success}});
}

void EventAnalyticsPartner::ReportProfileCreated(bool success) {
    _sdk.ReportEvent("profile_creation", {{"success", success}});
}

void EventAnalyticsPartner::LoadingStep(Text stepName, float time) {
    AnalyticsValues values{{"step_name", stepName}, {"time", time}};
    // Without a profile the kept fields are still zeros, so only the build id goes along. The two
    // branches exclude each other because AddGlobalParameters brings "_build_id" itself, and the
    // key would otherwise appear twice.
    if (_playerId) {
        AddGlobalParameters(values);
    } else {
        values.push_back({"_build_id", _coreSettings.BuildId});
    }
    _sdk.ReportEvent("loading_step", values);
    // Comes after ReportEvent so that this step is among what is sent.
    _sdk.SendNow();
}

// Unlike LoadingStep, this adds only the build id, even when a player is already known.
void EventAnalyticsPartner::LoadingError(Text stepName, Text errorDescription, float time) {
    _sdk.ReportEvent("loading_error", {{"step_name", stepName},
                                       {"error_description", errorDescription},
                                       {"time", time},
                                       {"_build_id", _coreSettings.BuildId}});
    _sdk.SendNow();
}

// Describes the device and not the player, so of the common parameters only the build id goes
// along. The npot support is sent as text, which makes the enumerator's name part of the reported
// data: renaming it changes the values.
void EventAnalyticsPartner::ReportTechnicalParameters(const SystemInformation& device, bool littleEndian) {
    _sdk.ReportEvent("tech_data", {{"shader_level", device.shaderLevel},
                                   {"cpu_freq", device.processorFrequency},
                                   {"cpu_cores", device.processorCount},
                                   {"npot_support", EnumToText(device.npotSupport)},
                                   {"little_endian", littleEndian},
                                   {"max_texture", device.maxTextureSize},
                                   {"max_cube", device.maxCubemapSize},
                                   {"ram", device.systemMemory},
                                   {"gpu_mem", device.graphicsMemory},
                                   {"_build_id", _coreSettings.BuildId}});
    _sdk.SendNow();
}

// Replaces everything known about the player at once. The balances are set and not added to, so
// whatever ChangeBalance has summed up since the last update gives way to the numbers passed here.
void EventAnalyticsPartner::UpdateGlobalData(int id, int level, int battleCount, int premiumMinutesLeft,
                                             bool isPayingPlayer, bool isInClan, int hardCurrency, int softCurrency,
                                             Text social, int mmr, Text abTests) {
    // An id other than 0 is what LoadingStep, LevelUp and ChangeBalance take as the sign that a
    // profile is known.
    _playerId = id;
    _level = level;
    _battles = battleCount;
    _premiumLeft = premiumMinutesLeft;
    _isPayingUser = isPayingPlayer;
    _isInClan = isInClan;
    _hard = hardCurrency;
    _soft = softCurrency;
    _socialConnects = social;
    _mmr = mmr;
    _abGroup = abTests;

    _sdk.SetUserId(std::to_string(id));
    // Numbers go as doubles here, in LevelUp and in ChangeBalance, so an attribute keeps one type
    // whichever method sends it. Clan membership is not among the attributes; it travels only with
    // the events, as "_clan_status".
    _sdk.ReportUser({{"level", double(level)},
                     {"battles", double(battleCount)},
                     {"hard_currency_balance", double(hardCurrency)},
                     {"soft_currency_balance", double(softCurrency)},
                     {"premium_status", double(premiumMinutesLeft)},
                     {"mmr", double(mmr)},
                     {"region", _gateways.GatewayCode()},
                     {"payer", isPayingPlayer},
                     {"social", social},
                     {"ab_group", abTests}});
}

// The level is padded to two digits, so 7 becomes "level_07" and 12 "level_12", and the names sort
// rightly as texts up to 99. Nothing is stored here: the "_level" appended to this event, and to
// those after it, is the one from the last UpdateGlobalData and can differ from "new_lvl".
void EventAnalyticsPartner::LevelUp(int level, int hardBalance, int softBalance) {
    ReportPlayerEvent(
        "level_up",
        {{"new_lvl", FormatText("level_{0:D2}", level)}, {"hard_balance", hardBalance}, {"soft_balance", softBalance}});
    // The user attribute waits for a known player; the event above goes out either way.
    if (_playerId) _sdk.ReportUser({{"level", double(level)}});
}

void EventAnalyticsPartner::NickNameChanged() {
    ReportPlayerEvent("nick_change");
}

void EventAnalyticsPartner::SocialConnect(Text socialName, Text action) {
    ReportPlayerEvent("social_connect", {{"social_name", socialName}, {"action", action}});
}

void EventAnalyticsPartner::AircraftBuy(Text name, int price, Text currency) {
    ReportPlayerEvent("plane_purchase", {{"item_id", name}, {"price", price}, {"currency", currency}});
}

void EventAnalyticsPartner::ItemBuy(Text type, Text name, int price, Text currency) {
    ReportPlayerEvent("weapon_purchase", {{"type", type}, {"item_id", name}, {"price", price}, {"currency", currency}});
}

// The item id already begins with the category, as in "shop/skin/red", and the category is sent
// once more by itself, so events can be grouped without taking the path apart.
void EventAnalyticsPartner::HardCurrencyChange(Text category, int value, Text itemType, Text itemName, Text screen) {
    ReportPlayerEvent("hard_currency", {{"item_id", ComposeItemId(category, itemType, itemName)},
                                        {"value", value},
                                        {"category", category},
                                        {"screen", screen}});
    // The value is added as it is, so a payment has to come in as a negative number: 100 and then
    // -30 raise the balance by 70.
    ChangeBalance(_hard, value, "hard_currency_balance");
}

// Same shape as the hard currency's event: the action goes out under "category", so both
// currencies can be read by the same keys.
void EventAnalyticsPartner::SoftCurrencyChange(Text action, int value, Text itemType, Text itemName, Text screen) {
    ReportPlayerEvent("soft_currency", {{"item_id", ComposeItemId(action, itemType, itemName)},
                                        {"value", value},
                                        {"category", action},
                                        {"screen", screen}});
    ChangeBalance(_soft, value, "soft_currency_balance");
}

// No balance of upgrade points is kept, so there is only the event, and its item id is the bare
// action without a path.
void EventAnalyticsPartner::UpgradePointsChange(Text action, int value) {
    ReportPlayerEvent("upgrade_points_currency", {{"value", value}, {"item_id", action}});
}

void EventAnalyticsPartner::OtherRewards(Text source, Text type, int count, int itemKey) {
    ReportPlayerEvent("reward", {{"source", source}, {"type", type}, {"count", count}, {"itemKey", itemKey}});
}

void EventAnalyticsPartner::OpenChest(ChestType chestType, RewardType rewardType, Text rewardName, int rewardCount) {
    std::string reward = EnumToText(rewardType) + "/" + rewardName;
    // Only counts above 1 are written: a reward named "gold" ends in "/gold_50" for 50 and in
    // plain "/gold" for 1 and also for 0 or less. The slash before the name stays even when the
    // name is empty, unlike in ComposeItemId.
    if (rewardCount > 1) reward += "_" + std::to_string(rewardCount);
    ReportPlayerEvent("open_chest", {{"type", EnumToText(chestType)}, {"reward", reward}});
}

void EventAnalyticsPartner::UpgradeAttempt(bool success, Text item, Text groupName, int targetLevel) {
    ReportPlayerEvent(
        "upgrade_attempt",
        {{"result", success ? "success" : "fail"}, {"item", item}, {"stat", groupName}, {"stat_level", targetLevel}});
}

void EventAnalyticsPartner::EquipSkin(Text skinName, Text weaponName) {
    ReportPlayerEvent("equip_skin", {{"skin", skinName}, {"weapon", weaponName}});
}

// One event covers both looking and buying; the result decides the action, "purchase" for true and
// "show" for false.
void EventAnalyticsPartner::InappScreenOpened(Text source, bool result) {
    ReportPlayerEvent("bank_open", {{"source", source}, {"action", result ? "purchase" : "show"}});
}

void EventAnalyticsPartner::LogOfferAction(Text id, double price, Text content, int timeLeft, Text action) {
    ReportPlayerEvent("offer", {{"offer_name", id},
                                {"offer_price", price},
                                {"offer_content", content},
                                {"offer_left_time", timeLeft},
                                {"offer_action", action}});
}

// The two ints stand side by side and are sent in the opposite order. A call that swaps them would
// still compile and show only in the reported numbers.
void EventAnalyticsPartner::AdvertisementWatch(Text placement, Text action, Text adType, int ticketsLeft,
                                               int ticketCost) {
    ReportPlayerEvent("video_ads_watch", {{"placement", placement},
                                          {"action", action},
                                          {"ad_type", adType},
                                          {"ticket_cost", ticketCost},
                                          {"tickets_left", ticketsLeft}});
}

void EventAnalyticsPartner::TutorialPass(Text tutorialStep) {
    ReportPlayerEvent("tutorial", {{"step", tutorialStep}});
    // Tutorial steps are pushed out at once, as the loading events are; skipping the tutorial is
    // left to the SDK's usual sending.
    _sdk.SendNow();
}

void EventAnalyticsPartner::TutorialSkip() {
    ReportPlayerEvent("tutorial_skip");
}

void EventAnalyticsPartner::LogStartMatchmaking(Text roomType, Text location) {
    ReportPlayerEvent("start_matchmaking", {{"queue_type", roomType}, {"location", location}});
}

void EventAnalyticsPartner::LogMatchmakingDone(int waitSeconds, Text roomType, Text result) {
    ReportPlayerEvent("matchmaking_done", {{"queue_type", roomType}, {"wait_time", waitSeconds}, {"result", result}});
}

void EventAnalyticsPartner::LogBattleStarted(Text battleId, Text gameMode, int team, Text map, int joinTime,
                                             Text planes) {
    ReportPlayerEvent("player_battle_start", {{"battle_ID", battleId},
                                              {"game_mode", gameMode},
                                              {"team", team},
                                              {"map", map},
                                              {"join_time", joinTime},
                                              {"planes_owned", planes}});
}

// The values come from the battle's own list, which the attribution and social partners send as
// well, so a change in AsValues reaches all three.
void EventAnalyticsPartner::LogFinishBattle(const FinishedBattle& battle) {
    ReportPlayerEvent("player_battle_finish", battle.AsValues());
}

// Several keys differ from the fields behind them: "weapon" is the cannon, "missiles" the Weapons
// field, "damage" the total dealt and "damage_weapon" the cannon's part of it. The event itself is
// named after the respawn, though it describes the death.
void EventAnalyticsPartner::LogDeath(const PlayerDeath& death) {
    ReportPlayerEvent("plane_respawn", {{"battle_id", death.BattleId},
                                        {"missiles", death.Weapons},
                                        {"weapon", death.CannonName},
                                        {"plane_id", death.AircraftName},
                                        {"damage_received", death.IncomingDamage},
                                        {"damage_missiles", death.Damages},
                                        {"damage", death.OutgoingDamageTotal},
                                        {"damage_weapon", death.OutgoingDamageCannon},
                                        {"lifetime", death.LifeTime},
                                        {"kills", death.KillsCount},
                                        {"death_reason", death.DeathReason},
                                        {"kill_time", death.KillTime},
                                        {"bots_left", death.BotsCount},
                                        {"players_left", death.PlayersCount}});
}

// The graphics level goes out as text, so its enumerator names are part of the reported data.
void EventAnalyticsPartner::LogBattlePerformance(const BattlePerformance& performance) {
    ReportPlayerEvent("battle_performance", {{"battle_id", performance.UniqueBattleId},
                                             {"avg_fps", performance.FpsAverage},
                                             {"avg_ping", performance.PingAverage},
                                             {"max_ping", performance.PingMax},
                                             {"graphic_settings", EnumToText(performance.GraphicsLevel)},
                                             {"lq_fps", performance.FpsLowQuartile},
                                             {"lags", performance.ConnectionLagAmount},
                                             {"median_fps", performance.FpsMedian},
                                             {"spikes", performance.FpsSpikesAmount},
                                             {"vsync", performance.VsyncEnabled}});
}

void EventAnalyticsPartner::LogUfoDown() {
    ReportPlayerEvent("ufo_down");
}

void EventAnalyticsPartner::RateAppWindowShow(Text showReason, int rating) {
    ReportPlayerEvent("rate_us", {{"show_reason", showReason}, {"rate_result", rating}});
}

void EventAnalyticsPartner::LogGyroEnabled(bool gyroEnabled) {
    ReportPlayerEvent("gyro_control", {{"enabled", gyroEnabled}});
}

void EventAnalyticsPartner::LogSessionRewardTake(int duration) {
    ReportPlayerEvent("session_reward_take", {{"duration", duration}});
}

void EventAnalyticsPartner::LogDailyQuestCompleted(int key, Text name, std::int64_t timer, int task) {
    ReportPlayerEvent("quest_completed", {{"key", key}, {"name", name}, {"timer", timer}, {"task", task}});
}

void EventAnalyticsPartner::LogQuestPanelOpen() {
    ReportPlayerEvent("quest_panel_open");
}

void EventAnalyticsPartner::LogRouletteOpen() {
    ReportPlayerEvent("roulette_panel_open");
}

void EventAnalyticsPartner::LogRouletteSpin() {
    ReportPlayerEvent("roulette_spin");
}

// Uses the battle event's keys for frame rates and spikes, so the two can be compared; it has no
// ping or battle id.
void EventAnalyticsPartner::LogLobbyPerformance(int averageFps, int lowQuartileFps, int medianFps, float spikes) {
    ReportPlayerEvent(
        "lobby_performance",
        {{"avg_fps", averageFps}, {"lq_fps", lowQuartileFps}, {"median_fps", medianFps}, {"spikes", spikes}});
}

// Takes the values by value, since it appends to its own copy before sending. It doesn't check for
// a known player: an event before the first profile goes out with "_profileID" 0 and the other
// defaults.
void EventAnalyticsPartner::ReportPlayerEvent(const char* name, AnalyticsValues values) {
    AddGlobalParameters(values);
    _sdk.ReportEvent(name, values);
}

// The underscore sets these keys apart from those that the methods here give their events. Region
// and build id are read anew at each call, while the rest is as the last UpdateGlobalData left it.
void EventAnalyticsPartner::AddGlobalParameters(AnalyticsValues& values) const {
    values.insert(values.end(), {{"_profileID", _playerId},
                                 {"_level", _level},
                                 {"_battles", _battles},
                                 {"_premium_status", _premiumLeft},
                                 {"_payer", _isPayingUser},
                                 {"_clan_status", _isInClan},
                                 {"_region", _gateways.GatewayCode()},
                                 {"_build_id", _coreSettings.BuildId},
                                 {"_mmr", _mmr}});
    // Empty texts are left out altogether, so a missing key means that none was given, whereas
    // numbers are sent even when they are 0.
    if (!_abGroup.empty()) values.push_back({"_ab_group", _abGroup});
    if (!_socialConnects.empty()) values.push_back({"_social", _socialConnects});
}

// The reference is the kept _hard or _soft, so the sum remains for the next change, and the
// attribute has to be the one that belongs to that balance.
void EventAnalyticsPartner::ChangeBalance(int& balance, int value, const char* attribute) {
    // Before the first profile the kept balance is 0, not the player's real one: a gain of 50
    // would be sent as a balance of 50.
    if (!_playerId) return;
    // Saturates at the limits of int, where a plain signed sum would overflow: 2147483640 and 100
    // give 2147483647.
    balance = IntExtensions::SaturatedSum(balance, value);
    _sdk.ReportUser({{attribute, double(balance)}});
}

}  // namespace Corvane::Falvora::Services
