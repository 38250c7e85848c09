#pragma once

#include "ui/battle/awareness/HudProjection.h"

namespace Corvane::Falvora::UI {

/// The damage that the player has just dealt to one target. In its last second it rises and fades.
class UIDamageCounterElement : public Component {
public:
    static constexpr Vector2 DEFAULT_POSITION{0, 100};  // from the target
    static constexpr float DEFAULT_TIME_TO_LIVE = 2;

    static void Describe(Type<UIDamageCounterElement>& type);

    void Setup(SceneObject& objectToAttach, int value);
    /// With words in the place of the number.
    void Setup(SceneObject& objectToAttach, std::string_view text);
    SceneObject* GetTextAttachObject() const { return attachObject.Get(); }

    void AddValue(int value);
    int GetValue() const { return currentValue; }

    void SetText(std::string_view text);
    void SetColor(const Color& color);
    /// Its life begins anew.
    void ResetLiveParams();
    void PlayAnimation();

    /// Once a frame.
    void Advance(const HudProjection& projection);
    bool IsOver() const { return timeToLive <= 0; }

private:
    void UpdatePosition(const HudProjection& projection);

    Ref<Text> textField;
    Ref<Rect> textRectTranform;
    Ref<CanvasGroup> canvasGroup;
    Ref<Animator> animator;
    float gravitySpeed = 100;

    Ref<SceneObject> attachObject;
    float timeToLive = DEFAULT_TIME_TO_LIVE;
    float currentGravity = 0;  // how far it has risen
    int currentValue = 0;
    bool _isBehind = false;
};

}  // namespace Corvane::Falvora::UI
