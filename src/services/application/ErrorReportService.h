#pragma once

#include <string>

#include "core/IPopups.h"
#include "core/settings/CoreSettings.h"
#include "data/DynamicServer.h"
#include "data/StaticServer.h"
#include "net/VessikAccess.h"
#include "net/signin/AuthorizationService.h"

namespace Corvane::Falvora {

/// Tells the player in his language what went wrong with the servers. Where there is a way on, closing the message
/// leads there: to the store for a new version, or through the start for a new sign-in and back from another device.
class ErrorReportService : public Tracked {
public:
    ErrorReportService(StaticServer& staticServer, DynamicServer& vessik, VessikAccess& channel,
                       AuthorizationService& authorization, CoreSettings& coreSettings);
    void Init(IPopups* popups) { _popups = popups; }

    void HandleError(VessikError code, const std::string& reason);
    void OnOrlantError(OrlantStatus status);

    /// Nobody needs to hear of these.
    static bool Ignore(int code);
    /// Behind "Errors/"; empty if there is no text for it.
    static std::string GetTerm(VessikError code);
    /// The player also sees the code, and the reason in the server's own words.
    static bool RequiresNativeDescription(VessikError code);
    static std::string GetOrlantErrorTerm(OrlantStatus status);

    void OpenMarketPage();

private:
    void Show(const std::string& title, const std::string& text, const Callback<>& onAgree);
    std::string TextOf(const std::string& term) const;
    Callback<> WayOnAfter(VessikError code);
    void StartAgain();
    void ComeBack();

    VessikAccess& _channel;
    CoreSettings& _coreSettings;
    IPopups* _popups = nullptr;
};

}  // namespace Corvane::Falvora
