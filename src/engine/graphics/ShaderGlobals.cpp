#include "engine/graphics/ShaderGlobals.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "engine/graphics/Texture.h"
#include "engine/graphics/Texture3D.h"

namespace Kite {

namespace {

struct SharedShaderState {
    std::unordered_set<NameId> keywords;
    std::unordered_map<NameId, Vector4> vectors;  // floats and colours, too
    std::unordered_map<NameId, std::vector<Vector4>> vectorArrays;
    std::unordered_map<NameId, std::shared_ptr<const Texture>> textures;
    std::unordered_map<NameId, std::shared_ptr<const Texture3D>> textures3D;
    int maximumDetail = 300;
    int qualityLevel = Quality::Count - 1;
};

SharedShaderState& SharedShaders() {
    static SharedShaderState state;
    return state;
}

template <class T>
void KeepShaderTexture(std::unordered_map<NameId, std::shared_ptr<const T>>& all, NameId name,
                       std::shared_ptr<const T> texture) {
    if (texture) {
        all[name] = std::move(texture);
    } else {
        all.erase(name);
    }
}

template <class T>
T FindShaderValue(const std::unordered_map<NameId, T>& all, NameId name) {
    auto found = all.find(name);
    return found == all.end() ? T{} : found->second;
}

}  // namespace

namespace ShaderGlobals {

void SetKeyword(NameId name, bool isOn) {
    if (isOn) {
        SharedShaders().keywords.insert(name);
    } else {
        SharedShaders().keywords.erase(name);
    }
}

bool HasKeyword(NameId name) {
    return SharedShaders().keywords.contains(name);
}

void SetFloat(NameId name, float value) {
    SetVector(name, Vector4(value, 0, 0, 0));
}
float GetFloat(NameId name) {
    return GetVector(name).x;
}

void SetVector(NameId name, const Vector4& value) {
    SharedShaders().vectors[name] = value;
}

Vector4 GetVector(NameId name) {
    auto found = SharedShaders().vectors.find(name);
    return found == SharedShaders().vectors.end() ? Vector4(0) : found->second;
}

void SetColor(NameId name, const Color& color) {
    SetVector(name, Vector4(color.r, color.g, color.b, color.a));
}

Color GetColor(NameId name) {
    Vector4 value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

void SetVectors(NameId name, std::span<const Vector4> values) {
    SharedShaders().vectorArrays[name].assign(values.begin(), values.end());
}

const std::vector<Vector4>& GetVectors(NameId name) {
    static const std::vector<Vector4> None;
    auto found = SharedShaders().vectorArrays.find(name);
    return found == SharedShaders().vectorArrays.end() ? None : found->second;
}

void SetTexture(NameId name, std::shared_ptr<const Texture> texture) {
    KeepShaderTexture(SharedShaders().textures, name, std::move(texture));
}
std::shared_ptr<const Texture> GetTexture(NameId name) {
    return FindShaderValue(SharedShaders().textures, name);
}

void SetTexture3D(NameId name, std::shared_ptr<const Texture3D> texture) {
    KeepShaderTexture(SharedShaders().textures3D, name, std::move(texture));
}
std::shared_ptr<const Texture3D> GetTexture3D(NameId name) {
    return FindShaderValue(SharedShaders().textures3D, name);
}

void SetMaximumDetail(int detail) {
    SharedShaders().maximumDetail = detail;
}
int MaximumDetail() {
    return SharedShaders().maximumDetail;
}

void Reset() {
    SharedShaders() = SharedShaderState();
}

}  // namespace ShaderGlobals

namespace Quality {
int Level() {
    return SharedShaders().qualityLevel;
}
void SetLevel(int level) {
    SharedShaders().qualityLevel = std::clamp(level, 0, Count - 1);
}
}  // namespace Quality

}  // namespace Kite
