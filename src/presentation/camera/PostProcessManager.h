#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "engine/graphics/Frame.h"

namespace Corvane::Falvora::Effects {

/// Keeps what all cameras of the scene do to their pictures.
class PostProcessManager : public Component {
public:
    static void Describe(Type<PostProcessManager>& type) { type.Fields<&PostProcessManager::_settings>(); }

    const std::shared_ptr<PostProcessSettings>& Settings() const { return _settings; }

private:
    std::shared_ptr<PostProcessSettings> _settings;
};

}  // namespace Corvane::Falvora::Effects
