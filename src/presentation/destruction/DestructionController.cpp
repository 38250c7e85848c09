#include "presentation/destruction/DestructionController.h"

#include "core/scene/GameLayers.h"
#include "core/scene/SceneUtility.h"
#include "data/StaticGameConfig.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "presentation/camera/PlayerCamera.h"
#include "presentation/destruction/ChunkController.h"
#include "presentation/destruction/DestructionPoint.h"
#include "presentation/dolls/DollDataHolder.h"

namespace Corvane::Falvora::Effects {

void DestructionController::Init(IStaticDataAccessor& staticServer, RoomManager& roomManager,
                                 ExplosionsPool& explosions) {
    _staticServer = &staticServer;
    _roomManager = &roomManager;
    _explosions = &explosions;
}

void DestructionController::OnUnitInitialized(Units::Unit& unit) {
    _dataHolder = &unit.DataHolder();
    _healthPercent = Status().CurrentHealthPercent();
    if (Status().isLocalPlayer)
        for (const Ref<DestructionPoint>& point : _dataHolder->DestructionPoints())
            point->Setup(DestructionPointTypes::Aircraft);
    if (const auto& smoke = _dataHolder->DamagedSmokeEffect())
        _damagedSmoke = &GetWorld().Instantiate(*smoke, {.parent = &Object()});
    unit.EventsManager().OnDie.Subscribe(this, &DestructionController::OnZeroHealth);
    Status().OnCollision.Subscribe(this, &DestructionController::OnCollision);
    UpdateDestruction();
}

/// The unit may go on with other controllers.
void DestructionController::OnDestroy() {
    if (_damagedSmoke) _damagedSmoke->Destroy();
}

// ---- damage ----

/// It watches the health itself, since that of a unit which is run elsewhere changes without a hit or a repair.
void DestructionController::OnFrame() {
    if (_dataHolder && Status().CurrentHealthPercent() != _healthPercent) UpdateDestruction();
}

void DestructionController::UpdateDestruction() {
    constexpr float SmokesBelow = 0.8f;
    const float health = Status().CurrentHealthPercent();
    const bool isPlayers = Status().isLocalPlayer;
    if (_damagedSmoke) _damagedSmoke->SetActive(!isPlayers && health < SmokesBelow);
    if (isPlayers) UpdateFires(health);
    if (isPlayers && health < _healthPercent) ShowHit();
    _healthPercent = health;
}

/// The last point is the first to burn.
void DestructionController::UpdateFires(float health) {
    const auto& points = _dataHolder->DestructionPoints();
    for (std::size_t i = 0; i < points.size(); ++i)
        points[i]->SetActive(health <= float(i + 1) / float(points.size() + 1));
}

void DestructionController::ShowHit() {
    constexpr float SparksInterval = 0.2f;  // seconds
    PlayerCamera::Shake(0.02f, 1, true);
    const auto& points = _dataHolder->DestructionPoints();
    if (!_dataHolder->HitEffect() || points.empty() || Time::Now() - _destructionSfxTime <= SparksInterval) return;
    const SceneObject& place = Random::Shared().Element(points)->Object();
    _explosions->Spawn(*_dataHolder->HitEffect(), {place.Position(), place.Rotation()}, &Object());
    _destructionSfxTime = Time::Now();
}

void DestructionController::OnCollision(float force) {
    if (force <= COLLISION_MINIMUM_FORCE || !_dataHolder || !Status().isLocalPlayer) return;
    if (!_dataHolder->DefaultAudioSource() || _dataHolder->CollisionSound().empty()) return;
    PlayerCamera::Shake(force, 1, true);
    _dataHolder->PlayOnce(Random::Shared().Element(_dataHolder->CollisionSound()), "Effects");
}

// ---- death ----

void DestructionController::OnZeroHealth(Units::Unit& unit) {
    unit.EventsManager().OnDie.Unsubscribe(this, &DestructionController::OnZeroHealth);
    Object().SetActive(false);
    try {
        const bool showsSkull = IsHelloween() && _dataHolder->SkullExplosionEffect();
        _explosions->SpawnIfSeen(showsSkull ? _dataHolder->SkullExplosionEffect() : _dataHolder->ExplosionEffect(),
                                 Object());
        SpawnChunk();
    } catch (const std::exception& error) {
        Log::Exception(error.what());
    }
    unit.EventsManager().Destroy(unit);
}

bool DestructionController::IsHelloween() const {
    const StaticGameConfig* config = _staticServer->GameConfig();
    return config && config->Server.Holiday == Holidays::Helloween &&
           _roomManager->GameMode() != VessikRoomType::InitialTutorial;
}

/// Debris bounces off the land and sinks in the sea. It harms nobody, and stands in no weapon's way.
static void KeepDebrisApart() {
    for (int layer : {GameLayers::LocalPlayer, GameLayers::Enemy, GameLayers::Projectile, GameLayers::Debris,
                      Layers::Find("Water")})
        Physics::SetLayersMeet(GameLayers::Debris, layer, false);
}

void DestructionController::SpawnChunk() {
    SceneObject* pieces = _dataHolder->Chunk();
    if (!pieces) return;
    KeepDebrisApart();
    for (int i = pieces->ChildCount(); i-- > 0;) Throw(pieces->Child(i));  // each leaves the list
}

/// `share`, from 0 to 1, makes the pieces differ.
static void Fling(RigidBody& body, float share, const Vector3& unitVelocity, const Vector3& outwards) {
    constexpr float Force = 20000, Torque = 50000;
    constexpr float Tumble = 0.08f;  // radians a second for each newton metre: one step of it wouldn't be seen
    body.SetMass(500 + 500 * share);
    body.SetDrag(0.05f + 0.1f * share);
    body.SetAngularDrag(0.05f);
    body.SetUsesGravity(true);
    body.SetKinematic(false);
    body.SetInterpolated(true);
    body.SetContinuous(false);
    body.SetVelocity(unitVelocity * (0.6f + 0.4f * share));
    const Vector3 torque = Vector3(share, -share, 1 - share) * ((0.5f + 0.5f * share) * Torque / body.Mass());
    body.AddTorque(torque);
    body.SetAngularVelocity(torque * Tumble);
    body.AddForce(outwards * Force);
}

void DestructionController::Throw(SceneObject& piece) {
    piece.SetParent(nullptr);
    Utility::SetLayerRecursively(&piece, GameLayers::Debris);
    piece.SetActive(true);
    if (auto* fire = piece.Get<DestructionPoint>()) {
        fire->Setup(DestructionPointTypes::Chunk);
        fire->SetActive(true);
    }
    if (auto* body = piece.Get<RigidBody>())
        Fling(*body, Random::Shared().Value(), Unit()->Data()->Flight()->Velocity(),
              Normalize(piece.Position() - Object().Position()));
    piece.GetOrAdd<ChunkController>();
}

}  // namespace Corvane::Falvora::Effects
