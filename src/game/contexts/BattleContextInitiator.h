/*
 * Declares the initiator of battle scenes, which holds references to the parts of a map and offers
 * them to the battle context. The types of those parts are only declared here, so code that uses
 * them must include their own headers.
 */
#pragma once

#include "game/contexts/BInjectInitiator.h"

namespace Corvane::Falvora {

inline namespace Battle {
class MapCenter;
class PathFlightManager;
class SpawnManager;
class BattleViewSettings;
}  // namespace Battle

inline namespace Effects {
class ObserverManager;
class PlayerCamera;
class PostProcessManager;
class WeatherSystem;
}  // namespace Effects

inline namespace Sound {
class VoiceController;
}

inline namespace Units {
class MothershipManager;
}

/// A battle on one of the maps.
class BattleContextInitiator : public BInjectInitiator {
public:
    using Base = BInjectInitiator;

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Type<BattleContextInitiator>& type);

private:
    // Both helpers need the context that OnCreate has just made, and must run before it resolves
    // anything.
    void RegisterServices(Context& context);
    void RegisterMap(Context& context);

    // Parts of the map. It may do without routes.
    Ref<SpawnManager> _spawnManager;
    Ref<ObserverManager> _observerManager;
    Ref<MothershipManager> _mothershipManager;
    // May be empty until RegisterMap has run, which then puts a stub in its place.
    Ref<PathFlightManager> _pathFlight;
    Ref<MapCenter> _mapCenter;
    Ref<VoiceController> _voiceController;
    Ref<PlayerCamera> _cameraManager;
    Ref<PostProcessManager> _postProcessManager;
    Ref<WeatherSystem> _weatherSystem;
    std::shared_ptr<BattleViewSettings> _battleViewSettings;
};

}  // namespace Corvane::Falvora
