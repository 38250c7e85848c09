#include "server/Server.h"

#include <poll.h>

#include "engine/base/Log.h"

namespace Corvane::Falvora::Server {
namespace {

constexpr const char* ThisMachine = "127.0.0.1";

Content LoadContent(const Options& options) {
    constexpr int PastEveryLesson = 1000;
    Content content = Content::Load(options.content);
    NewPlayer& start = content.newPlayer;
    start.lastLesson = options.hasTutorial ? options.lastLesson : Lesson{PastEveryLesson};
    start.isNew = options.hasTutorial;
    for (const auto& [key, offer] : content.offers)  // who has its lesson before him buys that kit himself
        if (offer.lesson > start.lastLesson) std::erase(start.kits, offer.sells);
    if (options.startLevel) start.level = *options.startLevel;
    if (options.startMoney) start.soft = start.hard = start.eventPoints = *options.startMoney;
    content.greets = options.greets;
    if (options.holiday) content.serverEntry["event"] = *options.holiday;
    for (Mode& mode : content.modes) mode.seconds = options.battleSeconds.value_or(mode.seconds);
    return content;
}

/// All that the game asks for at its start, and what it is offered on the hub.
std::string AnswersOf(const Content& content) {
    const auto& [project, items, shop, daily, payment, products, game] = content.answers;
    Json answers = Json::array({project, items, shop, daily, payment, products, game, content.serverEntry});
    for (const SpecialOffer& offer : content.specialOffers) answers.push_back(offer.rewards);
    answers.insert(answers.end(), {content.event.spinPrice, content.event.wheel});
    return answers.dump();
}

}  // namespace

GameServer::GameServer(const Options& options)
    : _folder(options.data),
      _content(LoadContent(options)),
      _random(options.seed ? Random(*options.seed) : Random()),
      _certificate(Certificate::In(options.data)),
      _accounts(options.data / "players.db", options.data / "secret", AnswersOf(_content)),
      _players(options.data / "players.db", _accounts, _content, _random, options.clock),
      _channel(ThisMachine, options.commandPort, _accounts, options.clock),
      _relay(ThisMachine, options.relayPort, options.faults, options.seed, options.clock),
      _rooms(_content, _players, _channel, _relay, _random, options.searchSeconds, options.clock),
      _commands(_players, _rooms, _channel),
      _gateway(ThisMachine, options.gatewayPort, _certificate, _accounts, _content, _channel.Port(), options.clock) {
    _channel.SetHandler(_commands);
    _relay.SetRoster(_rooms);
    if (options.testCommands) _commands.AddTestCommands();
}

std::string GameServer::Announcement() const {
    return Json{{"gateway", _gateway.Port()},
                {"commands", _channel.Port()},
                {"relay", _relay.Port()},
                {"certificate", std::filesystem::absolute(_certificate.certificate).string()}}
        .dump();
}

void GameServer::Run() {
    constexpr int inBattle = 5, atRest = 50;  // milliseconds
    std::vector<pollfd> descriptors;
    while (!_isStopping) {
        descriptors.assign({{_relay.Descriptor(), POLLIN, 0}});
        _channel.AddDescriptors(descriptors);
        poll(descriptors.data(), descriptors.size(), _channel.IsBusy() ? 0 : _relay.IsBusy() ? inBattle : atRest);
        Update();
    }
}

void GameServer::Update() {
    try {
        _channel.Update();
        _relay.Update();
        _rooms.Update();
        _gateway.Update();
    } catch (const std::exception& error) {
        Kite::Log::Error(std::string("The server goes on after a failure: ") + error.what());
    }
}

}  // namespace Corvane::Falvora::Server
