#pragma once

#include <memory>

#include "engine/input/Input.h"

namespace Kite {

/// Hands the events of the real screen, mouse, keyboard, gamepads and sensors to
/// `Input`. The window must exist first and last longer. It is the one place that
/// takes events from the system.
class DeviceInput : public IInputSource {
public:
    DeviceInput();
    ~DeviceInput() override;

    void Poll(Input& input) override;

private:
    struct Devices;
    std::unique_ptr<Devices> _devices;
};

}  // namespace Kite
