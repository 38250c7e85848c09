#pragma once

#include <optional>
#include <vector>

#include "engine/net/TcpSocket.h"
#include "engine/scene/World.h"
#include "net/VessikError.h"
#include "net/vessik/MessageBuffer.h"
#include "server/Turn.h"

namespace Corvane::Falvora::Server {

/// Lies between one client and the server's command channel, and passes their bytes on unless it is told otherwise.
class FaultyLine : public Kite::FramePart {
public:
    explicit FaultyLine(int serverPort) : _serverPort(serverPort) {}

    int Port() const { return _listener.Port(); }

    /// A new call ends the old one and finds a sound line.
    void OnInput() override {
        if (auto caller = _listener.Accept()) {
            Cut();
            _client = std::move(caller);
            _server.emplace().ConnectAndWait("127.0.0.1", _serverPort);
        }
        if (!_client) return;
        Pass(*_client, _commands, *_server, holdsCommands);
        Pass(*_server, _answers, *_client, holdsAnswers);
    }

    /// More than signs of life.
    bool HasCommand() const { return _commands.size() >= ShortestSealedText; }
    bool HasAnswer() const { return _answers.size() >= ShortestSealedText; }

    /// Answers the commands that it holds with this error, in the server's place.
    void Refuse(VessikError code) {
        _commands.clear();
        holdsCommands = false;
        _client->Send(Services::Vessik::FrameWriter().Write(ErrorOf(code, "No").dump(), {}, {}));
    }

    /// What it holds is lost.
    void Cut() {
        _client.reset();
        _server.reset();
        _commands.clear();
        _answers.clear();
        holdsCommands = holdsAnswers = false;
    }

    bool holdsCommands = false, holdsAnswers = false;

private:
    static constexpr std::size_t ShortestSealedText = 50;

    static void Pass(Kite::TcpSocket& from, std::vector<std::uint8_t>& held, Kite::TcpSocket& to, bool holds) {
        const std::size_t before = held.size();
        held.resize(before + std::size_t(from.Available()));
        if (held.size() > before) from.Receive(std::span(held).subspan(before));
        if (holds || !to.IsConnected()) return;
        to.Send(held);
        held.clear();
    }

    const int _serverPort;
    Kite::TcpListener _listener{"127.0.0.1", 0};
    std::optional<Kite::TcpSocket> _client, _server;
    std::vector<std::uint8_t> _commands, _answers;
};

}  // namespace Corvane::Falvora::Server
