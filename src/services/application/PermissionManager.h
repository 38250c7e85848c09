#pragma once

#include "core/ICoroutineRunner.h"
#include "core/Initializable.h"
#include "engine/platform/IDevice.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora {

/// The first thing at the start: the game goes on only when the player lets it read the phone's storage. He is asked up
/// to three times; after that only the system's settings help, and later runs remember it.
class PermissionManager : public Tracked, public Initializable {
public:
    PermissionManager(UIPopupsManager& popups, ICoroutineRunner& routines, IDevice& device, AnalyticsService& analytics)
        : _popups(popups), _routines(routines), _device(device), _analytics(analytics) {}

    void Initialize() override;

    /// Calls back once the permission is there, at once if it is already.
    void BeginPermissionRequesting(Callback<bool> callback);
    bool PermissionsAreGranted() const;
    void RequestPermissions();
    /// Opens the system's settings for this application, and looks after a moment whether that has helped.
    void LockingMessageComplete();

private:
    Routine CheckResult();
    Routine CheckAfterSettings();
    void OnPermissionResult(bool granted);
    void ShowRationale();
    void ShowLockingMessage();
    /// The other button leaves the game.
    void Ask(const char* titleTerm, const char* textTerm, const char* buttonTerm, Callback<> onAgree);

    int _count = 0;  // refusals that were answered with an explanation
    Callback<bool> _callback;
    RoutineHandle _checkerRoutine;
    std::int64_t _beginRequestTime = 0;  // ticks of the device's clock
    UIPopupsManager& _popups;
    ICoroutineRunner& _routines;
    IDevice& _device;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora
