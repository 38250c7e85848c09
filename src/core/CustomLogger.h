#pragma once

#include <string>
#include <string_view>

#include "core/TypeNames.h"
#include "core/extensions/StringExtensions.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace Corvane::Falvora::Utilities {

/// Writes to the game's log with the time since the start and the name of the class whose lines these are:
///
///     inline static const CustomLogger Logger = CustomLogger::Of<TaurelService>();
///     Logger.Log("Connect");  // [0012.346 | TaurelService] : Connect
///
/// For the main thread.
class CustomLogger {
public:
    explicit CustomLogger(std::string nestingClass) : _nestingClass(std::move(nestingClass)) {}
    template <class T>
    static CustomLogger Of() {
        return CustomLogger(Utility::GetFullName<T>(true));
    }

    void Log(std::string_view text) const;
    template <class T>
        requires(!std::is_convertible_v<const T&, std::string_view>)
    void Log(const T& object) const {
        Log(std::string_view(StringExtensions::ToText(object)));
    }

private:
    std::string _nestingClass;
};

namespace Utility {

/// One line without time and class.
template <class T>
void LogStackless(const T& message) {
    Kite::Log::Information(StringExtensions::ToText(message));
}

}  // namespace Utility

/// Tells in the log whenever its object comes and goes, for developers.
class EnableDisableLog : public Component {
public:
    void OnEnable() override { Kite::Log::Error("ENABLED"); }
    void OnDisable() override { Kite::Log::Error("DISABLED"); }
};

}  // namespace Corvane::Falvora::Utilities
