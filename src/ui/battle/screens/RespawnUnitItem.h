#pragma once

#include "data/items/Aircraft.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI {

class RespawnMenuPanel;

/// One of the aircraft among which the player chooses for his next flight.
class RespawnUnitItem : public Component {
public:
    static void Describe(Type<RespawnUnitItem>& type);

    void Setup(std::shared_ptr<Aircraft> data, const ShopViewSettings& viewSettings, RespawnMenuPanel& panel);
    const std::shared_ptr<Aircraft>& GetData() const { return _data; }
    void SetSelect(bool state);
    void OnClick();

    void OnValidate() override;

private:
    Ref<Animator> _animator;
    Ref<SceneObject> _noItemsWarning;
    Ref<Text> _nameText, _countText, _upgradeLevel;
    Ref<Image> _icon, _glow;
    std::shared_ptr<Aircraft> _data;
    Ref<RespawnMenuPanel> _respawnPanel;
};

}  // namespace Corvane::Falvora::UI
