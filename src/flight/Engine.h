#pragma once

#include <memory>
#include <optional>

#include "engine/base/Curve.h"
#include "flight/EngineData.h"
#include "flight/EngineNozzleRotator.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"
#include "flight/PhysicsModification.h"
#include "flight/SurfaceOrientation.h"

namespace Corvane::Aldrix {

/// One nozzle of an aircraft. It pushes where it points, and swivels with the stick if the type's engines can.
class Engine : public Component {
public:
    /// The flight model does this whenever its tuning changes.
    void Setup(std::shared_ptr<const EngineData> engineData) { _engineData = std::move(engineData); }

    /// The thrust, in the world.
    Vector3 GetForce(const FlightParameters& parameters, const FlightInput& input,
                     const PhysicsModification& modification);
    /// Where the nozzle is to swivel.
    void SetControls(const FlightInput& input);
    /// More thrust while slow, unless it climbs or dives: nobody hangs in the air helplessly.
    static float GetArcadeMultiplier(const FlightParameters& parameters);

    SurfaceOrientation Orientation() const { return _orientation; }
    void SetOrientation(SurfaceOrientation orientation) { _orientation = orientation; }
    SceneObject* NozzleSizePivot() const { return _nozzleSizePivot.Get(); }
    void SetNozzleSizePivot(SceneObject* pivot) { _nozzleSizePivot = pivot; }
    SceneObject* NozzleRotationPivot() const { return _nozzleRotationPivot.Get(); }
    void SetNozzleRotationPivot(SceneObject* pivot) { _nozzleRotationPivot = pivot; }

    void OnStart() override;
    void OnStep() override;
    static void Describe(Type<Engine>& type);

private:
    void Swivel();
    void ResizeNozzle();

    bool _enableRoll = false;  // authored only
    SurfaceOrientation _orientation = SurfaceOrientation::Right;
    Ref<SceneObject> _nozzleSizePivot;
    Curve _nozzleSizeToThrottle;  // up to 2, with afterburner
    Ref<SceneObject> _nozzleRotationPivot;
    bool _testMode = false;
    Vector3 _testPositioning{0};  // sideways, up, throttle

    std::shared_ptr<const EngineData> _engineData = std::make_shared<EngineData>();
    Quaternion _maxY = NoRotation, _minY = NoRotation, _maxX = NoRotation, _minX = NoRotation, _neutral = NoRotation;
    float _currentXValue = 0, _currentYValue = 0;
    float _targetXValue = 0, _targetYValue = 0;
    std::optional<float> _throttle;  // doubled with afterburner; none before the first controls
    float _currentNozzleSize = 1;
    std::optional<EngineNozzleRotator> _nozzleRotator;
};

}  // namespace Corvane::Aldrix
