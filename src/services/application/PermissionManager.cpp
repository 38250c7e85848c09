#include "services/application/PermissionManager.h"

#include "core/extensions/SceneExtensions.h"
#include "core/settings/PlayerPreferences.h"
#include "engine/base/DateTime.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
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
    if (!granted) _analytics.LoadingError(AnalyticsLoadingStep::PERMISSIONS_GRANTED, "permissions declined");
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

void PermissionManager::ShowRationale() {
    Ask("PermissionRequired", "PermissionReadWriteStorage", "Resume", {this, &PermissionManager::RequestPermissions});
}

void PermissionManager::ShowLockingMessage() {
    Ask("PermissionError", "PermissionReadWriteStorageSettings", "PermissionRequest_Settings",
        {this, &PermissionManager::LockingMessageComplete});
}

void PermissionManager::Ask(const char* titleTerm, const char* textTerm, const char* buttonTerm, Callback<> onAgree) {
    _popups.ShowPopup({.Header = Translate(titleTerm),
                       .Text = Translate(textTerm),
                       .Type = UiPanel::PopupContinue,
                       .OnAgree = std::move(onAgree),
                       .OnCancellation = {this, [] { GlobalExtensions::Quit(); }},
                       .Skipable = false,
                       .LeftButtonText = ToUpper(Translate("Exit")),
                       .RightButtonText = ToUpper(Translate(buttonTerm))});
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
