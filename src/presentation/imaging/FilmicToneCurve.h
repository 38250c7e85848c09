#pragma once

#include <algorithm>
#include <array>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects::ImageProcessing {

namespace CoreHelpers {

inline float SafeInv(float x) {
    return x == 0 ? 0 : 1 / x;
}
inline float FastSqr(float x) {
    return x * x;
}
inline float Saturate(float x) {
    return std::clamp(x, 0.0f, 1.0f);
}
inline float Saturate255(float x) {
    return std::clamp(x, 0.0f, 255.0f);
}

}  // namespace CoreHelpers

/// y = exp(lnA + B ln x), moved and scaled on both axes.
struct CurveSegment {
    float m_offsetX = 0, m_offsetY = 0, m_scaleX = 1, m_scaleY = 1;
    float m_lnA = 0, m_B = 1;

    void Reset() { *this = {.m_scaleY = m_scaleY}; }
    float Eval(float x) const;
    float EvalInv(float y) const;
};

/// Takes amounts of light from 0 to `m_W` to the screen's 0 to 1.
struct FullCurve {
    float m_W = 1, m_invW = 1;
    float m_x0 = 0.25f, m_x1 = 0.75f, m_y0 = 0.25f, m_y1 = 0.75f;  // where the segments meet
    std::array<CurveSegment, 3> m_segments;                        // toe, middle, shoulder

    void Reset() { *this = {}; }
    float Eval(float x) const;
    float EvalInv(float y) const;
};

struct CurveParamsDirect {
    float m_x0 = 0.25f, m_y0 = 0.25f, m_x1 = 0.75f, m_y1 = 0.75f;
    float m_W = 1, m_overshootX = 0, m_overshootY = 0, m_gamma = 1;

    void Reset() { *this = {}; }
};

/// The same curve as an artist says it.
struct CurveParamsUser {
    float m_toeStrength = 0, m_toeLength = 0.5f;
    float m_shoulderStrength = 0, m_shoulderLength = 0.5f, m_shoulderAngle = 0;
    float m_gamma = 1;
};

/// A tone curve like that of film, for whoever makes colour tables; the shaders don't use it.
namespace FilmicToneCurve {
CurveParamsDirect CalcDirectParamsFromUser(const CurveParamsUser& user);
FullCurve CreateCurve(const CurveParamsDirect& direct);
}  // namespace FilmicToneCurve

}  // namespace Corvane::Falvora::Effects::ImageProcessing
