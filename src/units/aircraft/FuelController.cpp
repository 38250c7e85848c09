#include "units/aircraft/FuelController.h"

#include "engine/scene/Time.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::Units {

void FuelController::Refuel(float power) {
    StatusData& status = Unit()->Data()->Status();
    status.SetCurrentFuel(std::clamp(status.CurrentFuel() + power, 0.0f, status.MaxFuel()));
}

void FuelController::Refuel() {
    StatusData& status = Unit()->Data()->Status();
    status.SetCurrentFuel(status.MaxFuel());
}

void FuelController::OnFrame() {
    const StatusData& status = Unit()->Data()->Status();
    if (!status.isLocalPlayer) return;
    const Model::Aircraft& item = *Unit()->AircraftData()->Profile();
    const IInputController* input = Unit()->Parts().InputController.Get();
    if (input && input->Forsage() && status.HasFuel()) {
        SpendFuel(item.FuelSpend() * Time::Delta());
    } else {
        Refuel(item.FuelRegen() * Time::Delta());
    }
}

}  // namespace Corvane::Falvora::Units
