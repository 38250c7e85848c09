#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Rect.h"
#include "flight/AircraftControlModule.h"

namespace Corvane::Falvora {

/// Flies an aircraft with the mouse, which moves a marker inside this rectangle. Space frees the cursor, B is the
/// afterburner, H the autopilot, A, D and X the rudder, W and S the throttle.
class MouseControl : public Component {
public:
    static void Describe(Type<MouseControl>& type);

    /// For an aircraft that comes later than this.
    void Fly(PhysicalAircraft& aircraft);
    const FlightInputData& UserFlightInput() const { return *_userFlightInput; }

    void OnCreate() override;
    void OnStart() override { LockCursor(true); }
    void OnFrame() override;
    void OnStep() override;
    void OnDestroy() override { LockCursor(false); }

private:
    static constexpr float StartThrottle = 0.6f, YawPerStep = 0.02f, MarkerSpeed = 100;

    void LockCursor(bool isLocked);
    void Steer(const Input& input);

    Ref<Rect> _point;
    Ref<PhysicalAircraft> _aircraft;
    Ref<AircraftControlModule> _aircraftControl;
    Curve _xLinearity = Curve::Linear(0, 0, 1, 1), _yLinearity = Curve::Linear(0, 0, 1, 1);
    bool _mouseLocked = false;
    float _yaw = 0;
    float _throttleIncreasePerFixedUpdate = 0.004f;
    std::shared_ptr<FlightInputData> _userFlightInput = std::make_shared<FlightInputData>();
};

}  // namespace Corvane::Falvora
