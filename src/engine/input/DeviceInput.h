#pragma once

#include <memory>

#include "engine/scene/World.h"

namespace Kite {

class Input;

/// Hands the events of the real screen, mouse, keyboard, gamepads and sensors to
/// `Input`. The window must exist first and last longer. It is the one place that takes events
/// from the system. As a part of a world it comes before `Input`.
class DeviceInput : public FramePart {
public:
    explicit DeviceInput(Input& input);
    ~DeviceInput() override;

    void OnInput() override;

private:
    struct Devices;

    Input& _input;
    std::unique_ptr<Devices> _devices;
};

}  // namespace Kite
