#include "core/PermissionManager.h"

#include "core/settings/PlayerPreferences.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {

static const std::string StoragePermission = "android.permission.READ_EXTERNAL_STORAGE";

void PermissionManager::Initialize() {
    BeginPermissionRequesting({this, [this](bool granted) {
                                   if (!granted) return;
                                   SetInitialized();
                                   _analytics.LoadingStep(AnalyticsLoadingStep::PERMISSIONS_GRANTED);
                               }});
}

void PermissionManager::BeginPermissionRequesting(Callback<bool> callback) {
    if (PermissionsAreGranted()) return callback(true);
    _callback = std::move(callback);
    if (World::Need<Preferences>().Has(PlayerPreferences::DENIED_PERMISSION_RATIONALE)) {
        RequestPermissions();
    } else {
        ShowRationale();
    }
}

bool PermissionManager::PermissionsAreGranted() const {
    return _device.HasPermission(StoragePermission);
}

void PermissionManager::RequestPermissions() {
    _beginRequestTime = Time::UnixTicks();
    _device.RequestPermission(StoragePermission);
    _routines.StopLocalCoroutine(_checkerRoutine);
    _checkerRoutine = _routines.StartLocalCoroutine(CheckResult());
}

Routine PermissionManager::CheckResult() {
    constexpr std::int64_t LongestWait = 3 * TimeSpan::TicksPerSecond;
    while (!PermissionsAreGranted() && Time::UnixTicks() - _beginRequestTime <= LongestWait) co_await NextFrame();
    OnPermissionResult(PermissionsAreGranted());
}

void PermissionManager::OnPermissionResult(bool granted) {
    constexpr int MostExplanations = 2;  // after a refusal
    Preferences& preferences = World::Need<Preferences>();
    if (granted) {
        preferences.Delete(PlayerPreferences::DENIED_PERMISSION_RATIONALE);
        _callback(true);
    } else if (preferences.Has(PlayerPreferences::DENIED_PERMISSION_RATIONALE)) {
        ShowLockingMessage();
    } else if (_count < MostExplanations) {
        ++_count;
        ShowRationale();
    } else {
        _count = 0;
        preferences.SetInt(PlayerPreferences::DENIED_PERMISSION_RATIONALE, 1);
        ShowLockingMessage();
    }
}

/// Without popups there is nobody to explain it, so the system asks at once.
void PermissionManager::ShowRationale() {
    RequestPermissions();
}

void PermissionManager::ShowLockingMessage() {
    Log::Warning("The game needs the permission to read the storage, which only the system's settings can give now");
}

void PermissionManager::LockingMessageComplete() {
    _device.OpenApplicationSettings();
    _routines.StartLocalCoroutine(CheckAfterSettings());
}

Routine PermissionManager::CheckAfterSettings() {
    co_await Seconds(1);
    if (PermissionsAreGranted()) {
        SetInitialized();
    } else {
        ShowLockingMessage();
    }
}

}  // namespace Corvane::Falvora
