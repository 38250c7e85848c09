#include "net/OpenPurchases.h"

#include <algorithm>
#include <utility>

#include "engine/base/Json.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Services {

/// The action that tells its outcome; empty if it costs nothing.
static std::string_view AnswerTo(std::string_view name) {
    if (name == "ShopBuy") return "ShopPurchase";
    if (name == "UserOpenChest") return "OpenChest";
    if (name == "RouletteRoll") return "RouletteRoll";
    if (name == "InappReceipt") return "InappReceipt";
    return {};
}

bool OpenPurchases::Admit(const std::string& command) {
    constexpr float UsualAnswer = 0.5f;  // seconds; nobody confirms two purchases more quickly
    const Json request = Json::Parse(command);
    const std::string_view answer = AnswerTo(request["controller"].Text());
    if (answer.empty()) return true;
    auto same = std::ranges::find(_purchases, command, &Purchase::command);
    if (same != _purchases.end() && Time::UnscaledNow() - same->gameTime > UsualAnswer) return false;
    _purchases.push_back({command, answer, Time::UnscaledNow(), SystemClock().Seconds()});
    return true;
}

void OpenPurchases::TakeAnswer(std::string_view action) {
    auto answered = std::ranges::find(_purchases, action, &Purchase::answer);
    if (answered != _purchases.end()) _purchases.erase(answered);
}

void OpenPurchases::TakeRefusal() {
    if (!_purchases.empty()) _purchases.erase(_purchases.begin());
}

void OpenPurchases::Abandon() {
    _isInDoubt |= !_purchases.empty();
    _purchases.clear();
}

bool OpenPurchases::IsOverdue() const {
    return !_purchases.empty() && SystemClock().Seconds() - _purchases.front().wallTime > timeLimit;
}

bool OpenPurchases::TakeDoubt() {
    return std::exchange(_isInDoubt, false);
}

}  // namespace Corvane::Falvora::Services
