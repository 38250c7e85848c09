#pragma once

#include "data/rewards/AdvertisementTemplate.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// One reward that the player may choose for watching an advert.
class AdvertisementRewardOption : public Component {
public:
    using Advert = std::shared_ptr<const Model::AdvertisementTemplate>;

    static void Describe(Type<AdvertisementRewardOption>& type);
    void Init(TablesManager& tables, ShopViewSettings& viewSettings, UiStateManager& uiStateManager);

    /// Throws ArgumentError if one of them is missing.
    void Setup(std::shared_ptr<Model::Reward> reward, Advert advert);
    const std::shared_ptr<Model::Reward>& Reward() const { return _reward; }
    const Advert& AdvertisementTemplate() const { return _advertisementTemplate; }

    void Choose();
    void ShowHint();

    void OnStart() override { TrySetVisual(); }

private:
    void TrySetVisual();

    Ref<Image> _icon, _glow, _glowStar;
    Ref<Text> _name, _count;
    std::shared_ptr<Model::Reward> _reward;
    Advert _advertisementTemplate;

    TablesManager* _tables = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    UiStateManager* _uiStateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
