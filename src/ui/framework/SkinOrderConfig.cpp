#include "ui/framework/SkinOrderConfig.h"

#include <limits>

namespace Corvane::Falvora::UI {

int SkinOrderConfig::GetSkinOrder(const std::string& skinName) const {
    if (_skinOrderById.IsEmpty()) {
        Dictionary<std::string, int> order;
        for (const std::string& skin : _skinOrderData) order.Add(skin, order.Count());
        _skinOrderById = std::move(order);
    }
    const int* place = _skinOrderById.Find(skinName);
    return place ? *place : std::numeric_limits<int>::max();
}

}  // namespace Corvane::Falvora::UI
