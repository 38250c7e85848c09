#pragma once

#include <vector>

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// A moving part of an aircraft's model that follows the stick.
class FlightControlSurface {
public:
    FlightControlSurface() = default;
    FlightControlSurface(SceneObject& surface, float rotationMax, const Vector3& rotationVector)
        : mSurface(&surface), mRotationMax(rotationMax), mRotationVector(rotationVector) {}

    /// It stands in its middle now.
    void Setup();

    SceneObject& Transform() const { return *mSurface; }
    float RotationMax() const { return mRotationMax; }
    const Vector3& RotationVector() const { return mRotationVector; }
    const Quaternion& Rotation() const { return _defaultRotation; }

    static void Describe(Type<FlightControlSurface>& type);

private:
    Ref<SceneObject> mSurface;
    float mRotationMax = 30;     // degrees
    Vector3 mRotationVector{0};  // how much of it about each of its axes
    Quaternion _defaultRotation = NoRotation;
};

/// Moves rudders, elevators and ailerons as the pilot does, also those of aircraft that are flown elsewhere. Sits on
/// the model. Parts with an `ImitationSurface` aren't listed here: it takes them over by itself where no flight model
/// runs.
class AeroplaneFlightControlSurfaces : public Component {
public:
    static constexpr float ELEVATORS_SPEED = 25;

    void OnStart() override;
    void OnFrame() override;
    void OnValidate() override;
    static void Describe(Type<AeroplaneFlightControlSurfaces>& type);

private:
    using Surfaces = std::vector<FlightControlSurface>;
    void TakeOverImitations();
    static void Turn(const Surfaces& surfaces, float input);

    Ref<Animator> _animator;
    Surfaces mRudders, mElevators, mAilerons;
    Ref<Unit> _unit;
    float _animationSpeed = 0, _animationSpeedRef = 0;
};

}  // namespace Corvane::Falvora::Units
