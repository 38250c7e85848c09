#pragma once

#include <utility>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Errors.h"
#include "engine/base/Random.h"

namespace Corvane::Falvora::Utilities {
inline namespace Extensions {

/// Each throws ArgumentOutOfRangeError if there is no such element.
namespace ListExtensions {

template <class T>
T RemoveAtIndex(std::vector<T>& list, int index) {
    if (index < 0 || index >= int(list.size())) throw ArgumentOutOfRangeError("index");
    T removed = std::move(list[index]);
    list.erase(list.begin() + index);
    return removed;
}
template <class T>
T RemoveFirst(std::vector<T>& list) {
    return RemoveAtIndex(list, 0);
}
template <class T>
T RemoveLast(std::vector<T>& list) {
    return RemoveAtIndex(list, int(list.size()) - 1);
}
template <class List>
auto& Last(List& list) {
    if (list.empty()) throw ArgumentOutOfRangeError("index");
    return list.back();
}
/// Elements that are shared stay so.
template <class T>
std::vector<T> Clone(const std::vector<T>& list) {
    return list;
}

/// Any element, each as likely; an empty list throws InvalidOperationError.
template <class List>
auto& Random(List& list) {
    return Kite::Random::Shared().Element(list);
}

}  // namespace ListExtensions

}  // namespace Extensions
}  // namespace Corvane::Falvora::Utilities
