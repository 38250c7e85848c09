#pragma once

#include <optional>
#include <string>

#include "core/Namespaces.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::Tutorial {

enum class DialogBoxType { Left = 0, Right = 1 };

/// Somebody's words beside his portrait.
class DialogBox : public Component {
public:
    using InitIsNotInjection = DialogBox;

    static void Describe(Type<DialogBox>& type);
    /// Shows it. What isn't given stays as it was authored.
    void Init(const std::optional<std::string>& text, const SpriteRef& portrait, int countOfCreate);
    int CountOfCreate() const { return _countOfCreate; }

    DialogBoxType BoxType = DialogBoxType::Left;  // the portrait's side

private:
    Ref<Text> _text;
    Ref<Image> _portrait;
    int _countOfCreate = 0;
};

}  // namespace Corvane::Falvora::Tutorial
