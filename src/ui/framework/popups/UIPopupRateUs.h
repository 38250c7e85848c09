#pragma once

#include "data/IStaticDataAccessor.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

/// Asks the player how he likes the game: with stars, or simply whether. Who likes it is led to the store; the others
/// may tell what is wrong.
class UIPopupRateUs : public UIPopup {
public:
    using Base = UIPopup;
    static constexpr int RATE_US_CLOSE_DELAY = 72;  // hours until the player is asked again
    static void Describe(Type<UIPopupRateUs>& type);
    void Inject(UIPopupsManager& popupsManager, AnalyticsService& analytics, IStaticDataAccessor& staticServer);

    void Setup(const std::shared_ptr<const PopupData>& data) override;
    void OnStarClick(int star);
    void OpenStore();
    void OpenFeedback();
    void OnFeedbackSended();
    void SayThanks();

private:
    static constexpr int StarsForStore = 4;

    Ref<Text> _rateUsMessage, _rateUsSimpleMessage;
    Ref<SceneObject> _rateUsWindow, _fedbackWindow;
    Ref<SceneObject> _rateUsChoice;  // in place of the stars
    UIPopupsManager* _popupsManager = nullptr;
    AnalyticsService* _analytics = nullptr;
    IStaticDataAccessor* _staticServer = nullptr;
};

}  // namespace Corvane::Falvora::UI
