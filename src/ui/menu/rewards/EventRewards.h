#pragma once

#include <span>

#include "data/rewards/ChestRecords.h"
#include "ui/menu/UIRewardItem.h"

namespace Corvane::Falvora::UI {

/// How the wheel and its announcement show the event's prizes.
namespace EventRewards {

enum class Order { AircraftFirst, AircraftLast };

/// One prize on each tile; spare tiles are hidden. Aircraft get the event's own pictures.
void Fill(std::span<const Ref<UIRewardItem>> tiles, ChestRewardList rewards, Order order,
          ShopViewSettings& viewSettings, TablesManager& tables);

}  // namespace EventRewards

}  // namespace Corvane::Falvora::UI
