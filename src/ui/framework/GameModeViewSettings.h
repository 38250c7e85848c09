#pragma once

#include "data/VessikRoomType.h"
#include "ui/framework/PictureList.h"

namespace Corvane::Falvora::UI {

/// The pictures of the game modes, authored in "settings/GameModeViewSettings". Each is named like its mode.
class GameModeViewSettings {
public:
    GameModeViewSettings() = default;  // no aggregate, which the services' context would try to fill
    static void Describe(Type<GameModeViewSettings>& type) {
        using Self = GameModeViewSettings;
        type.Fields<&Self::ModeIcons, &Self::ModeArts, &Self::DefaultIcon, &Self::DefaultArt>();
    }

    SpriteRef GetIcon(VessikRoomType mode) const { return Find(ModeIcons, mode, DefaultIcon); }
    SpriteRef GetArt(VessikRoomType mode) const { return Find(ModeArts, mode, DefaultArt); }

    PictureList ModeIcons, ModeArts;
    SpriteRef DefaultIcon, DefaultArt;

private:
    static SpriteRef Find(const PictureList& pictures, VessikRoomType mode, const SpriteRef& otherwise) {
        SpriteRef own = pictures.Find(EnumToText(mode));
        return own ? own : otherwise;
    }
};

}  // namespace Corvane::Falvora::UI
