#pragma once

#include <vector>

#include "core/RingBuffer.h"
#include "engine/ui/GraphOverlay.h"
#include "flight/AircraftControlModule.h"

namespace Corvane::Aldrix {

/// Draws how an aircraft flies, for developers. Sits beside the flight model; what is switched on when it starts is
/// drawn.
class AircraftDebug : public Component {
public:
    bool TrackSpeed() const { return _trackSpeed; }
    void SetTrackSpeed(bool track) { _trackSpeed = track; }
    bool TrackAngularVelocity() const { return _trackAngularVelocity; }
    void SetTrackAngularVelocity(bool track) { _trackAngularVelocity = track; }
    bool TrackSurfaceLoad() const { return _trackSurfaceLoad; }
    void SetTrackSurfaceLoad(bool track) { _trackSurfaceLoad = track; }
    bool TrackSurfacePositions() const { return _trackSurfacePositions; }
    void SetTrackSurfacePositions(bool track) { _trackSurfacePositions = track; }
    bool TrackAoa() const { return _trackAttackAngle; }
    void SetTrackAoa(bool track) { _trackAttackAngle = track; }
    bool TrackThrustAndResistance() const { return _trackDragAndThrust; }
    void SetTrackThrustAndResistance(bool track) { _trackDragAndThrust = track; }

    void OnStart() override;
    void OnStep() override;
    void OnDestroy() override;
    static void Describe(Type<AircraftDebug>& type);

private:
    /// One curve, with the switch that shows it.
    struct Graph {
        bool AircraftDebug::* isTracked;
        NameId key;
        const char* label;
        float least, most;
        Color color;
        float (*value)(const AircraftDebug&);  // none: nothing is drawn as yet
        bool endsGroup = false;
        float AircraftDebug::* limit = nullptr;  // in the place of `most`
    };
    static const std::vector<Graph>& Graphs();
    template <auto Member>
    static float Read(const AircraftDebug& self);

    bool _trackAttackAngle = false, _trackSurfacePositions = false, _trackSurfaceLoad = false;
    float _wingForceLimits = 200000, _surfaceForceLimits = 100000;  // N
    bool _trackDragAndThrust = false;
    float _forceMax = 300000;  // N
    bool _trackAngularVelocity = false, _trackAutopilot = false, _trackSpeed = false;

    Ref<PhysicalAircraft> _aircraft;
    Vector3 _previousAngularVelocity{0};
    float _previousVelocity = 0;
    Falvora::RingBuffer<float> _angularSpeedSmoothed{32};

    Ref<GraphOverlay> _overlay;
    std::vector<const Graph*> _shown;
};

}  // namespace Corvane::Aldrix
