#pragma once

namespace Corvane::Falvora::Server {

class Content;
class Field;
class ItemCatalogue;
class RewardReader;

/// Reads game.json: the server's and the project's settings, experiments, and with what players begin.
void LoadGame(const Field& file, const ItemCatalogue& items, const RewardReader& rewards, Content& content);

}  // namespace Corvane::Falvora::Server
