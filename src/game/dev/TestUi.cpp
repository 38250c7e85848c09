#include "game/dev/TestUi.h"

#include <cstdio>

#include "engine/ui/Text.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Aldrix::Test {

void TestUi::Describe(Type<TestUi>& type) {
    type.Fields<&TestUi::_textArea, &TestUi::_azimuth, &TestUi::_elevation, &TestUi::_roll, &TestUi::_horizon,
                &TestUi::_aircraft>();
}

static std::string Rounded(float value, int digits) {
    char text[32];
    std::snprintf(text, sizeof text, "%.*f", digits, double(value));
    return text;
}

void TestUi::OnFrame() {
    if (const Falvora::Unit* player = _unitsHolder ? _unitsHolder->Player() : nullptr)
        if (const auto& physics = player->Parts().PhysicsController) _aircraft = physics->Aircraft();
    if (!_aircraft) {
        _textArea->SetText("");
        return;
    }
    _textArea->SetText(Instruments(*_aircraft));
    const Vector3 course = _aircraft->FlightParameters().CourseRotation * DegreesPerRadian;
    _azimuth->SetText(Rounded(course.x, 1));
    _elevation->SetText(Rounded(course.y, 1));
    _roll->SetText(Rounded(course.z, 1));
    _horizon->SetLocalRotation(FromEulerDegrees(0, 0, -course.z));
}

std::string TestUi::Instruments(PhysicalAircraft& aircraft) {
    const FlightParameters& flight = aircraft.FlightParameters();
    const FlightInput& input = aircraft.AircraftInput();
    const auto inDegrees = [](float radians) { return Rounded(radians * DegreesPerRadian, 2) + "\u00B0"; };

    const std::string throttle = "Throttle " + Rounded(input.Throttle() * 100, 1) + "%";
    std::string text;
    for (const std::string& line : {
             input.AfterburnersOn ? "<color=red>" + throttle + "</color>" : throttle,
             "Throttle Position " + Rounded(input.ThrottlePosition() * 100, 1) + "%",
             "IAS " + Rounded(Length(flight.AirSpeed) * FlightParameters::SPEED_TO_MPS, 2) + " km/h",
             "ALT " + Rounded(flight.Altitude, 2) + " m",
             "M " + Rounded(flight.MachSpeed, 2),
             "Gy " + Rounded(flight.Acceleration.y, 2),
             "AOA " + inDegrees(flight.AngleOfAttack),
             "SSA " + inDegrees(flight.SideslipAngle),
             "Cx " + Rounded(flight.DragCoef, 3),
             "Cxs " + Rounded(flight.ScreenEffectCoef, 3),
             "Flaps " + Rounded(input.Flaps() * 100, 1) + "%",
             "Stall speed " + Rounded(flight.StallSpeed * FlightParameters::SPEED_TO_MPS, 1) + " km/h",
         })
        text += line + "\r\n";
    if (input.AutopilotOn) text += "<color=\"#80FF80\">Autpilot</color>";
    return text;
}

}  // namespace Corvane::Aldrix::Test
