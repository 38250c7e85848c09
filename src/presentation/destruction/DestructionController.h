#pragma once

#include "data/IStaticDataAccessor.h"
#include "data/rooms/RoomManager.h"
#include "presentation/destruction/ExplosionsPool.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Effects {

/// Shows how a unit suffers: smoke behind the others, fires, sparks and shaking on the player's own aircraft. At its
/// death the unit explodes, breaks into pieces and is removed.
class DestructionController : public UnitController {
public:
    using Base = UnitController;
    static constexpr float COLLISION_MINIMUM_FORCE = 7.5f;  // up to this a collision is neither heard nor felt

    void Init(IStaticDataAccessor& staticServer, RoomManager& roomManager, ExplosionsPool& explosions);

    void OnFrame() override;
    void OnDestroy() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    StatusData& Status() const { return Unit()->Data()->Status(); }

    void UpdateDestruction();
    void UpdateFires(float health);
    void ShowHit();
    void OnCollision(float force);

    void OnZeroHealth(Units::Unit& unit);
    bool IsHelloween() const;
    void SpawnChunk();
    void Throw(SceneObject& piece);

    Ref<DollDataHolder> _dataHolder;
    IStaticDataAccessor* _staticServer = nullptr;
    RoomManager* _roomManager = nullptr;
    ExplosionsPool* _explosions = nullptr;
    Ref<SceneObject> _damagedSmoke;
    float _healthPercent = 1;       // as it is shown, 0 to 1
    float _destructionSfxTime = 0;  // of the last sparks
};

}  // namespace Corvane::Falvora::Effects
