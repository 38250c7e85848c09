/*
 * Plots flight values of one aircraft on the world's graph overlay. A fixed table says for each
 * curve which switch shows it, its range, its colour and the function that reads it. OnStart
 * defines the curves whose switch is on and remembers them in _shown, so a switch changed later
 * has no effect. OnStep then plots those curves and afterwards stores the speeds that the next
 * step compares with. OnDestroy takes the same curves off the overlay.
 */
#include "flight/debug/AircraftDebug.h"

#include "engine/scene/World.h"

namespace Corvane::Aldrix {

/// The next free one on the world's overlay.
static int& GraphGroupIndex() {
    // Local to this function, so no other code can name the type and reach the counter through the
    // world.
    struct NextGroup {
        int index = 0;
    };
    return World::Own<NextGroup>().index;
}

void AircraftDebug::Describe(Type<AircraftDebug>& type) {
    using Self = AircraftDebug;
    type.Fields<&Self::_trackAttackAngle, &Self::_trackSurfacePositions, &Self::_trackSurfaceLoad,
                &Self::_wingForceLimits, &Self::_surfaceForceLimits, &Self::_trackDragAndThrust, &Self::_forceMax,
                &Self::_trackAngularVelocity, &Self::_trackAutopilot, &Self::_trackSpeed>();
}

// ---- what can be drawn ----

template <auto Member>
float AircraftDebug::Read(const AircraftDebug& self) {
    // The class that the member pointer belongs to decides at compile time where the value is
    // read. It has to be `if constexpr`, as the branch for the other class wouldn't compile. Each
    // instance is a plain function that fits Graph::value, so the table can name it without a
    // lambda. _aircraft must be set, which OnStep checks before it plots.
    if constexpr (std::is_same_v<typename MemberPointer<decltype(Member)>::Class, FlightParameters>) {
        return self._aircraft->FlightParameters().*Member;
    } else {
        return self._aircraft->DebugParameters().*Member;
    }
}

const std::vector<AircraftDebug::Graph>& AircraftDebug::Graphs() {
    using Self = AircraftDebug;
    using Flight = FlightParameters;
    using Debug = DebugFlightParameters;
    constexpr Color Grey{0.5f, 0.5f, 0.5f}, Red{1, 0, 0}, Green{0, 1, 0}, Yellow{1, 0.92f, 0}, Cyan{0, 1, 1};
    constexpr Color DarkCyan{0, 0.5f, 0.5f}, DarkMagenta{0.5f, 0, 0.5f}, Magenta{1, 0, 1};
    constexpr Color PaleGreen{0, 0.8f, 0}, PaleRed{0.8f, 0, 0}, PaleYellow{0.9f, 0.83f, 0}, Blue{0, 0.7f, 1};
    // A constant curve that draws the zero line among the others of its group.
    constexpr auto Zero = [](const Self&) { return 0.0f; };

    // Built once, at the first call, and never changed, because _shown keeps pointers to the rows.
    // Rows up to and including one with endsGroup share a group on the overlay. They must also
    // share a switch: if the closing row were off while others were on, the next curves would land
    // in the same group. Rows with a limit leave their upper bound at 0, since OnStart puts the
    // limit there.
    static const std::vector<Graph> graphs{
        {&Self::_trackAttackAngle, "aoaz", "zero", -7, 25, Grey, Zero},
        {&Self::_trackAttackAngle, "aoa", "α", -7, 25, Green,
         [](const Self& self) { return Read<&Flight::AngleOfAttack>(self) * DegreesPerRadian; }},
        {&Self::_trackAttackAngle, "caoa", "α c", -7, 25, Red,
         [](const Self& self) { return Read<&Flight::CriticalAngleOfAttack>(self) * DegreesPerRadian; }, true},

        {&Self::_trackSurfacePositions, "pos_surf_zero", "zero", -1, 1, Grey, Zero},
        {&Self::_trackSurfacePositions, "pos_ailerons", "ailerons", -1, 1, Green,
         Read<&Flight::CurrentAileronsPosition>},
        {&Self::_trackSurfacePositions, "pos_elevator", "elevator", -1, 1, Yellow,
         Read<&Flight::CurrentElevatorsPosition>},
        {&Self::_trackSurfacePositions, "pos_rudder", "rudder", -1, 1, Red, Read<&Flight::CurrentRudderPosition>},
        {&Self::_trackSurfacePositions, "pitch_trimm", "pitch trimmer", -0.3f, 0.3f, DarkCyan,
         Read<&Debug::PitchTrimmer>},
        {&Self::_trackSurfacePositions, "pos_flaps", "flaps", 0, 1, DarkMagenta,
         [](const Self& self) { return self._aircraft->AircraftInput().Flaps(); }, true},

        {&Self::_trackSurfaceLoad, "load_aileron_r", "aileron r", 0, 0, Green, Read<&Debug::RightAileronLoad>, false,
         &Self::_surfaceForceLimits},
        {&Self::_trackSurfaceLoad, "load_aileron_l", "aileron l", 0, 0, PaleGreen, Read<&Debug::LeftAileronLoad>, false,
         &Self::_surfaceForceLimits},
        {&Self::_trackSurfaceLoad, "load_elevator", "elevator", 0, 0, Yellow, Read<&Debug::ElevatorLoad>, false,
         &Self::_surfaceForceLimits},
        {&Self::_trackSurfaceLoad, "load_rudder", "rudder", 0, 0, Cyan, Read<&Debug::RudderLoad>, false,
         &Self::_surfaceForceLimits},
        {&Self::_trackSurfaceLoad, "load_brake", "brake", 0, 0, Red, Read<&Debug::BrakeLoad>, true,
         &Self::_surfaceForceLimits},

        {&Self::_trackSurfaceLoad, "load_wing_r", "right wing", 0, 0, Cyan, Read<&Debug::RightWingLoad>, false,
         &Self::_wingForceLimits},
        {&Self::_trackSurfaceLoad, "load_wing_l", "left wing", 0, 0, Blue, Read<&Debug::LeftWingLoad>, false,
         &Self::_wingForceLimits},
        {&Self::_trackSurfaceLoad, "load_pitch_stab", "pitch stab", 0, 0, Red, Read<&Debug::PitchStabLoad>, false,
         &Self::_surfaceForceLimits},
        {&Self::_trackSurfaceLoad, "load_yaw_stab", "yaw stab", 0, 0, Green, Read<&Debug::YawStabLoad>, true,
         &Self::_surfaceForceLimits},

        {&Self::_trackDragAndThrust, "drag", "drag", 0, 0, Yellow, Read<&Debug::Drag>, false, &Self::_forceMax},
        {&Self::_trackDragAndThrust, "angl_drag", "angular drag", 0, 0, Green, Read<&Debug::AngularDrag>, false,
         &Self::_forceMax},
        {&Self::_trackDragAndThrust, "sound_barrier", "sound barrier", 0.9f, 2, Magenta, Read<&Debug::SoundBarrier>},
        {&Self::_trackDragAndThrust, "thrust", "thrust", 0, 0, Red, Read<&Debug::Thrust>, true, &Self::_forceMax},

        {&Self::_trackSpeed, "stall_speed", "stl spd", 0, 550, PaleRed, Read<&Flight::StallSpeed>},
        {&Self::_trackSpeed, "total_speed", "speed", 0, 550, Cyan, Read<&Flight::SpeedModulo>},
        {&Self::_trackSpeed, "total_accel", "acceleration", -5, 5, Green,
         [](const Self& self) { return Read<&Flight::SpeedModulo>(self) - self._previousVelocity; }},
        {&Self::_trackSpeed, "y_speed", "vertical speed", -55, 55, Yellow,
         [](const Self& self) { return -self._aircraft->FlightParameters().AirSpeed.y; }, true},

        {&Self::_trackAngularVelocity, "ang_vel", "angular velocity", 0, 4, Green,
         [](const Self& self) { return Length(self._aircraft->FlightParameters().AngularVelocity); }},
        {&Self::_trackAngularVelocity, "ang_vel_avg", "angular velocity avg", 0, 4, PaleYellow,
         [](const Self& self) {
             // A mean over the steps still in the buffer, 32 at most. The count can't be 0 here,
             // because OnStep pushes a value before it plots.
             float sum = 0;
             for (float speed : self._angularSpeedSmoothed) sum += speed;
             return sum / float(self._angularSpeedSmoothed.Count());
         }},
        {&Self::_trackAngularVelocity, "ang_acc", "angular acceleration", 0, 4, Cyan,
         [](const Self& self) {
             // The vectors are subtracted before the length is taken, so a turning axis counts
             // even if the rate stays the same. A change of 0.04 rad/s in a step of 0.02 s gives 2
             // rad/s².
             const Vector3& now = self._aircraft->FlightParameters().AngularVelocity;
             return Length(now - self._previousAngularVelocity) / Time::FixedStep;
         },
         true},

        {&Self::_trackAutopilot, "auto_mode", "mode s-h-v-cd", 0, 4, Green, nullptr, true},
    };
    return graphs;
}

// ---- drawing it ----

void AircraftDebug::OnStart() {
    _aircraft = Get<PhysicalAircraft>();
    _overlay = &GraphOverlay::Of(GetWorld());
    for (const Graph& graph : Graphs()) {
        if (!(this->*graph.isTracked)) continue;
        // The limit is read only here, so changing one of the force limits later doesn't rescale
        // the graph.
        _overlay->Define(graph.key, {.label = graph.label,
                                     .least = graph.least,
                                     .most = graph.limit ? this->*graph.limit : graph.most,
                                     .group = GraphGroupIndex(),
                                     .color = graph.color});
        _shown.push_back(&graph);
        // Rows that are switched off never get here, so they use up no group. If the counter is at
        // 0 and only angle of attack and speed are on, they get groups 0 and 1.
        if (graph.endsGroup) GraphGroupIndex()++;
    }
}

void AircraftDebug::OnStep() {
    if (!_aircraft || !_overlay) return;
    const FlightParameters& flight = _aircraft->FlightParameters();
    // Has to come before the plotting, so that the average includes this step and has something to
    // divide by.
    _angularSpeedSmoothed.Push(Length(flight.AngularVelocity));
    for (const Graph* graph : _shown)
        if (graph->value) _overlay->Plot(graph->key, graph->value(*this));
    // Stored only after the plotting: any earlier, and both acceleration curves would compare the
    // step with itself and show 0.
    _previousVelocity = flight.SpeedModulo;
    _previousAngularVelocity = flight.AngularVelocity;
}

void AircraftDebug::OnDestroy() {
    GraphGroupIndex() = 0;
    // Empty if the component goes before OnStart has run; then nothing was defined and _shown is
    // empty too.
    if (!_overlay) return;
    for (const Graph* graph : _shown) _overlay->Remove(graph->key);
}

}  // namespace Corvane::Aldrix
