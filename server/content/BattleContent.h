#pragma once

namespace Corvane::Falvora::Server {

class Content;
class Field;
class RewardReader;

/// Reads battle.json: maps, what happens in battles and what it pays, modes, ratings, and the names of computer pilots.
void LoadBattle(const Field& file, RewardReader& rewards, Content& content);

}  // namespace Corvane::Falvora::Server
