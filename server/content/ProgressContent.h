#pragma once

namespace Corvane::Falvora::Server {

class Content;
class Field;
class RewardReader;

/// Reads progress.json: what players get for levels, days, playing time, adverts, quests, the event and news.
void LoadProgress(const Field& file, RewardReader& rewards, Content& content);

}  // namespace Corvane::Falvora::Server
