#pragma once

#include <algorithm>
#include <vector>

#include "data/definitions/ParameterId.h"
#include "engine/base/Json.h"

namespace Corvane::Falvora::Model {

class BaseParameter;

/// Whether an item has the parameter at all.
enum class ParameterPresence {
    Always,
    IfUpgraded  // only if one of its upgrade groups names it
};

/// The parameters that a definition declares.
using ParameterList = std::vector<BaseParameter*>;

/// One property of an item over all its upgrade levels, whatever the type of its values.
/// Levels count from 0, the item as it is bought; entry n - 1 of chances and prices belongs to the step to level n.
class BaseParameter {
public:
    BaseParameter(const BaseParameter&) = delete;
    BaseParameter& operator=(const BaseParameter&) = delete;

    /// The item doesn't have it; then it reads as 0.
    virtual bool IsEmpty() const = 0;
    /// A level beyond the last reads as the last.
    virtual float ValueAt(int level) const = 0;
    float LastValue() const { return ValueAt(Steps()); }
    int Steps() const { return int(UpgradePrices.size()); }

    /// Makes room for so many upgrades.
    virtual void SetSteps(int steps) = 0;
    virtual void ReadValue(int level, const Json& node) = 0;

    const ParameterId Id;
    const ParameterPresence Presence;
    std::vector<float> UpgradeChances;
    std::vector<int> UpgradePrices;

protected:
    BaseParameter(ParameterList& owner, ParameterId id, ParameterPresence presence) : Id(id), Presence(presence) {
        owner.push_back(this);
    }
    ~BaseParameter() = default;
};

/// `T` is int or float.
template <class T>
class Parameter final : public BaseParameter {
public:
    Parameter(ParameterList& owner, ParameterId id, ParameterPresence presence = ParameterPresence::Always)
        : BaseParameter(owner, id, presence) {}

    void SetSteps(int steps) override {
        Value.resize(steps + 1);
        UpgradeChances.resize(steps);
        UpgradePrices.resize(steps);
    }

    void ReadValue(int level, const Json& node) override {
        if constexpr (std::is_same_v<T, int>) {
            Value.at(level) = node.Int();
        } else {
            Value.at(level) = node.Float();
        }
    }

    bool IsEmpty() const override { return Value.empty(); }
    float ValueAt(int level) const override { return float(At(level)); }
    T At(int level) const {
        if (Value.empty()) return T();
        return Value[std::clamp(level, 0, int(Value.size()) - 1)];
    }

    std::vector<T> Value;
};

}  // namespace Corvane::Falvora::Model
