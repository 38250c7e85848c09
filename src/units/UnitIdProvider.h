#pragma once

namespace Corvane::Falvora {
inline namespace Units {

/// Knows the number by which a battle tells its units apart.
class UnitIdProvider {
public:
    virtual ~UnitIdProvider() = default;
    virtual int GetUnitId() const = 0;
};

class OfflineIdProvider : public UnitIdProvider {
public:
    explicit OfflineIdProvider(int id) : _fixedId(id) {}
    int GetUnitId() const override { return _fixedId; }

private:
    int _fixedId;
};

}  // namespace Units
}  // namespace Corvane::Falvora
