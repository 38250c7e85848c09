#include "tutorial/battle/DialogBox.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::Tutorial {

void DialogBox::Describe(Type<DialogBox>& type) {
    type.Fields<&DialogBox::BoxType, &DialogBox::_text, &DialogBox::_portrait>();
}

void DialogBox::Init(const std::optional<std::string>& text, const SpriteRef& portrait, int countOfCreate) {
    Object().SetActive(true);
    if (text) _text->SetText(*text);
    if (portrait) _portrait->SetSprite(portrait);
    _countOfCreate = countOfCreate;
}

}  // namespace Corvane::Falvora::Tutorial
