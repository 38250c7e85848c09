#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/NameId.h"

namespace Kite {

class Texture;
class Texture3D;

/// Values that all shaders share, by exact name. They are plain memory: what was
/// set can be read back, with or without a window. What the renderer heeds is
/// listed in Renderer.h.
namespace ShaderGlobals {

void SetKeyword(NameId name, bool isOn);
bool HasKeyword(NameId name);

void SetFloat(NameId name, float value);
float GetFloat(NameId name);  // 0 if never set

void SetVector(NameId name, const Vector4& value);
Vector4 GetVector(NameId name);

void SetColor(NameId name, const Color& color);
Color GetColor(NameId name);

void SetVectors(NameId name, std::span<const Vector4> values);
const std::vector<Vector4>& GetVectors(NameId name);

/// None clears it.
void SetTexture(NameId name, std::shared_ptr<const Texture> texture);
std::shared_ptr<const Texture> GetTexture(NameId name);
void SetTexture3D(NameId name, std::shared_ptr<const Texture3D> texture);
std::shared_ptr<const Texture3D> GetTexture3D(NameId name);

/// The highest level of detail that shaders may have: 100 plain, 200 with gloss and lamps, 300 the same.
void SetMaximumDetail(int detail);
int MaximumDetail();

/// As at the start of the process.
void Reset();

}  // namespace ShaderGlobals

/// The engine's quality level: 0 low, 1 medium, 2 high.
namespace Quality {
inline constexpr int Count = 3;
int Level();
void SetLevel(int level);  // taken within the range
}  // namespace Quality

}  // namespace Kite
