#include "engine/graphics/ShaderGlobals.h"

#include <gtest/gtest.h>

#include "engine/base/Errors.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture3D.h"

namespace Kite {
namespace {

TEST(ShaderGlobals, WhatWasSetCanBeReadByItsExactName) {
    ShaderGlobals::Reset();
    ShaderGlobals::SetKeyword("USE_FOG", true);
    EXPECT_TRUE(ShaderGlobals::HasKeyword("USE_FOG"));
    EXPECT_FALSE(ShaderGlobals::HasKeyword("USE_FOG_SIMPLE"));
    EXPECT_FALSE(ShaderGlobals::HasKeyword("use_fog"));

    ShaderGlobals::SetColor("_FogMainColor", {0.1f, 0.2f, 0.3f, 1});
    EXPECT_EQ(ShaderGlobals::GetVector("_FogMainColor"), Vector4(0.1f, 0.2f, 0.3f, 1));
    const Vector4 lamps[] = {{1, 2, 3, 0.1f}, {4, 5, 6, 0.2f}};
    ShaderGlobals::SetVectors("_lightCoord", lamps);
    EXPECT_EQ(ShaderGlobals::GetVectors("_lightCoord").size(), 2u);

    auto table = Texture3D::Neutral();
    ShaderGlobals::SetTexture3D("_lut3D", table);
    EXPECT_EQ(ShaderGlobals::GetTexture3D("_lut3D"), table);
    ShaderGlobals::SetTexture3D("_lut3D", nullptr);
    EXPECT_EQ(ShaderGlobals::GetTexture3D("_lut3D"), nullptr);

    ShaderGlobals::Reset();
    EXPECT_FALSE(ShaderGlobals::HasKeyword("USE_FOG"));
    EXPECT_EQ(ShaderGlobals::GetFloat("_FogMainColor"), 0);
}

TEST(Quality, StaysWithinItsLevels) {
    Quality::SetLevel(9);
    EXPECT_EQ(Quality::Level(), 2);
    Quality::SetLevel(-1);
    EXPECT_EQ(Quality::Level(), 0);
    ShaderGlobals::Reset();
}

TEST(Texture3D, LiesAsAPictureOfSquares) {
    Texture strip(256, 16);
    for (int x = 0; x < 256; ++x) {
        for (int y = 0; y < 16; ++y) {
            std::uint8_t* pixel = &strip.Pixels()[std::size_t(y * 256 + x) * 4];
            pixel[0] = std::uint8_t(x % 16 * 17);
            pixel[1] = std::uint8_t(y * 17);
            pixel[2] = std::uint8_t(x / 16 * 17);
            pixel[3] = 255;
        }
    }
    Color color{0.25f, 0.6f, 0.9f, 1};
    for (auto& table : {Texture3D::FromPicture(strip), Texture3D::Neutral(), ColorMood().MakeTable()}) {
        Color same = table->Sample(color);
        EXPECT_NEAR(same.r, color.r, 1e-4f);
        EXPECT_NEAR(same.g, color.g, 1e-4f);
        EXPECT_NEAR(same.b, color.b, 1e-4f);
    }
}

TEST(SkinPattern, SaysWhatItDoesNotUnderstand) {
    EXPECT_TRUE(SkinPattern::Parse("Splinter #202020 sand").texture);
    for (const char* text : {"Tartan red blue", "Camouflage red", "Digital red nothing"}) {
        EXPECT_THROW(SkinPattern::Parse(text), ArgumentError) << text;
    }
}

}  // namespace
}  // namespace Kite
