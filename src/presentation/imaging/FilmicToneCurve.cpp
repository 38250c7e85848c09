#include "presentation/imaging/FilmicToneCurve.h"

#include <algorithm>
#include <cmath>

namespace Corvane::Falvora::Effects::ImageProcessing {

float CurveSegment::Eval(float x) const {
    const float own = (x - m_offsetX) * m_scaleX;
    return (own > 0 ? std::exp(m_lnA + m_B * std::log(own)) : 0) * m_scaleY + m_offsetY;
}

float CurveSegment::EvalInv(float y) const {
    const float own = (y - m_offsetY) / m_scaleY;
    return (own > 0 ? std::exp((std::log(own) - m_lnA) / m_B) : 0) / m_scaleX + m_offsetX;
}

float FullCurve::Eval(float x) const {
    x *= m_invW;
    return m_segments[x < m_x0 ? 0 : x < m_x1 ? 1 : 2].Eval(x);
}

float FullCurve::EvalInv(float y) const {
    return m_segments[y < m_y0 ? 0 : y < m_y1 ? 1 : 2].EvalInv(y) * m_W;
}

namespace FilmicToneCurve {

static constexpr float ScreenGamma = 2.2f, NearlyZero = 0.00001f;

/// The power curve from the origin that passes through (x, y) with that slope.
static CurveSegment SolveAB(float x, float y, float slope) {
    const float power = slope * x / y;
    return {.m_lnA = std::log(y) - power * std::log(x), .m_B = power};
}

CurveParamsDirect CalcDirectParamsFromUser(const CurveParamsUser& user) {
    const float shoulderLength = std::max(NearlyZero, CoreHelpers::Saturate(user.m_shoulderLength));
    const float shoulderStrength = std::max(0.0f, user.m_shoulderStrength);
    const float overshoot = CoreHelpers::Saturate(user.m_shoulderAngle) * shoulderStrength;

    CurveParamsDirect direct;
    direct.m_x0 = std::pow(CoreHelpers::Saturate(user.m_toeLength), ScreenGamma) / 2;
    direct.m_y0 = (1 - CoreHelpers::Saturate(user.m_toeStrength)) * direct.m_x0;
    const float remaining = 1 - direct.m_y0, straight = (1 - std::sqrt(shoulderLength)) * remaining;
    direct.m_x1 = direct.m_x0 + straight;
    direct.m_y1 = direct.m_y0 + straight;
    direct.m_W = direct.m_x0 + remaining + std::exp2(shoulderStrength / 2) - 1;
    direct.m_gamma = user.m_gamma / ScreenGamma;
    direct.m_overshootX = 2 * direct.m_W * overshoot;
    direct.m_overshootY = overshoot / 2;
    return direct;
}

FullCurve CreateCurve(const CurveParamsDirect& direct) {
    const float gamma = direct.m_gamma;
    FullCurve curve;
    curve.m_W = direct.m_W;
    curve.m_invW = CoreHelpers::SafeInv(direct.m_W);
    const float x0 = curve.m_x0 = direct.m_x0 / direct.m_W, x1 = curve.m_x1 = direct.m_x1 / direct.m_W;
    curve.m_y0 = std::max(NearlyZero, std::pow(direct.m_y0, gamma));
    curve.m_y1 = std::max(NearlyZero, std::pow(direct.m_y1, gamma));

    const float m = x1 == x0 ? 1 : (direct.m_y1 - direct.m_y0) / (x1 - x0), b = direct.m_y0 - m * x0;
    const auto slopeAt = [&](float x) { return gamma * m * std::pow(m * x + b, gamma - 1); };
    const float endX = 1 + direct.m_overshootX / direct.m_W, endY = std::pow(1 + direct.m_overshootY, gamma);

    auto& [toe, middle, shoulder] = curve.m_segments;
    toe = SolveAB(x0, curve.m_y0, slopeAt(x0));
    middle = {.m_offsetX = -b / m, .m_lnA = gamma * std::log(m), .m_B = gamma};
    shoulder = SolveAB(endX - x1, endY - curve.m_y1, slopeAt(x1));
    shoulder.m_offsetX = endX;
    shoulder.m_offsetY = endY;
    shoulder.m_scaleX = shoulder.m_scaleY = -1;

    const float white = shoulder.Eval(1);
    for (CurveSegment& segment : curve.m_segments) {
        segment.m_offsetY /= white;
        segment.m_scaleY /= white;
    }
    return curve;
}

}  // namespace FilmicToneCurve

}  // namespace Corvane::Falvora::Effects::ImageProcessing
