#include "engine/graphics/gl/ShaderSources.h"

namespace Kite::ShaderSources {

const std::string_view Head = "#version 300 es\n";

const std::string_view Common = R"(
precision highp float;
precision highp int;
precision mediump sampler3D;

layout(std140) uniform Scene {
    mat4 viewProjection;
    vec4 camera;
    vec4 sunWay;
    vec4 sunColor;
    vec4 skyLight;
    vec4 groundLight;
    vec4 zenith;
    vec4 horizon;
    vec4 fogColor;
    vec4 fogGlow;
    vec4 fogShape;
    vec4 fogDepth;
    vec4 fogCorners[4];
    vec4 fogAcross;
    vec4 fogUpwards;
    vec4 flashColor;
    vec4 flashWay;
    vec4 lightPlaces[8];
    vec4 lightColors[8];
    vec4 counts;
};

// On a way of that length and rise from the camera.
float FogAmount(float far, float rise) {
    float d = far * max(fogDepth.x + fogDepth.y * rise, 0.4);
    return clamp(1.0 - exp2(-d * (fogShape.x + fogShape.y * d)) + fogShape.z * d + fogShape.w, 0.0, 1.0);
}

// More light that nears white without reaching it, so that bright air keeps its colour.
vec3 Brighten(vec3 color, vec3 light) {
    return color + light * max(0.92 - color, 0.0);
}

// Of the fog before something that is so far away.
vec3 FogTowards(vec3 way, float far) {
    float across = clamp(dot(vec4(way, 1.0), fogAcross), 0.0, 1.0);
    float up = clamp(way.y * fogUpwards.y + fogUpwards.w, 0.0, 1.0);
    vec3 fog = mix(mix(fogCorners[0].rgb, fogCorners[1].rgb, across), mix(fogCorners[2].rgb, fogCorners[3].rgb, across), up);
    float sun = max(dot(way, sunWay.xyz), 0.0);
    float glow = clamp(far * fogDepth.z + fogDepth.w, 0.0, 1.0);
    return Brighten(fog, fogGlow.rgb * (glow * sun / (sun + (1.0 - sun) * fogGlow.w)));
}

vec3 FogTowards(vec3 way) {
    return FogTowards(way, 1.0e6);
}

vec3 OpenSky(float up) {
    float rise = 1.0 - max(up, 0.0);
    rise *= rise;
    return mix(zenith.rgb, horizon.rgb, rise * rise);
}

float HazeBefore(float up) {
    return horizon.w * (1.0 - smoothstep(0.0, 0.16, up));
}

// The open sky without sun and clouds.
vec3 SkyTowards(vec3 way) {
    return mix(OpenSky(way.y), FogTowards(way), HazeBefore(way.y));
}

// What the eye makes of lit things: bright ones bend softly and keep their colour;
// only what shines by itself reaches white.
vec3 Expose(vec3 light) {
    return light * 1.04 / (1.0 + 0.55 * light);
}
)";

// ---- meshes ----

const std::string_view MeshVertex = R"(
layout(location = 0) in vec3 a_position;
layout(location = 1) in vec3 a_normal;
layout(location = 2) in vec2 a_uv;
layout(location = 3) in vec4 a_color;
layout(location = 4) in vec4 a_surface;

uniform mat4 u_pose;
uniform mat3 u_turn;
uniform vec4 u_color;
uniform vec3 u_paint[3];
uniform vec4 u_pattern;  // x: 1 / size laid from above, else uv; y: two-sided

uniform vec4 u_mix;

#ifdef FINISHED
out vec3 v_color;  // as it is drawn: across one triangle neither light nor fog changes much
#else
out vec3 v_way;    // from the camera
out vec3 v_color;  // albedo, or what it comes to in this light
out vec3 v_fog;
out vec2 v_uv;
out vec3 v_local;
#endif
#ifdef PIXEL_LIT
flat out vec3 v_normal;
flat out vec2 v_gloss;
#endif
#ifdef TEXTURED
flat out float v_painted;
#endif

vec3 Shine(vec3 albedo, vec3 normal, vec3 way, float gloss, float glow);

void main() {
    vec4 place = u_pose * vec4(a_position, 1.0);
    gl_Position = viewProjection * place;
    vec3 fromCamera = place.xyz - camera.xyz;
    float far = length(fromCamera);
    vec3 way = fromCamera / far;
    vec3 normal = normalize(u_turn * a_normal);
    if (u_pattern.y > 0.5 && dot(normal, way) > 0.0) normal = -normal;

    vec3 albedo = a_color.rgb * a_color.rgb;
    int paint = int(a_surface.x * 255.0 + 0.5);
    if (paint > 0) albedo *= u_paint[min(paint, 3) - 1];
    albedo *= u_color.rgb;

#ifdef FINISHED
#ifdef UNLIT
    vec3 color = albedo;
#else
    vec3 color = Expose(Shine(albedo, normal, way, a_surface.y, a_surface.z));
#endif
    v_color = sqrt(mix(color, FogTowards(way, far) * (1.0 - u_mix.x), FogAmount(far, fromCamera.y)));
#else
    v_way = fromCamera;
    v_local = a_position;
    v_uv = u_pattern.x > 0.0 ? a_position.xz * u_pattern.x : a_uv;
    v_fog = FogTowards(way, far);
#ifdef TEXTURED
    v_painted = u_pattern.x > 0.0 && paint != 1 ? 0.0 : 1.0;
#endif
#ifdef UNLIT
    v_color = albedo;
#else
#ifdef PIXEL_LIT
    v_normal = normal;
    v_gloss = a_surface.yz;
    v_color = albedo;
#else
    v_color = Shine(albedo, normal, way, a_surface.y, a_surface.z);
#endif
#endif
#endif
}

vec3 Shine(vec3 albedo, vec3 normal, vec3 way, float gloss, float glow) {
    vec3 light = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5);
    float sun = max(dot(normal, sunWay.xyz), 0.0);
    light += sunColor.rgb * sun;
    vec3 color = albedo * mix(light, vec3(1.6), glow);
    if (counts.y > 1.5 && gloss > 0.0) {
        vec3 mirrored = reflect(way, normal);
        float edge = 1.0 - clamp(-dot(way, normal), 0.0, 1.0);
        edge *= edge;
        float shine = gloss * (0.05 + 0.5 * edge * edge);
        color = mix(color, SkyTowards(vec3(mirrored.x, abs(mirrored.y), mirrored.z)), shine);
        float glint = max(dot(mirrored, sunWay.xyz), 0.0);
        glint *= glint;
        glint *= glint;
        glint *= glint;
        color += sunColor.rgb * (gloss * gloss * 0.9 * glint * glint);
    }
    return color;
}
)";

const std::string_view MeshPixel = R"(
#ifdef FINISHED
in vec3 v_color;
uniform vec4 u_color;
uniform vec4 u_mix;  // x: 1 adds light instead of covering
out vec4 o_color;
void main() {
    o_color = vec4(v_color * u_color.a, u_color.a * (1.0 - u_mix.x));
}
#else
in vec3 v_way;
in vec3 v_color;
in vec3 v_fog;
in vec2 v_uv;
in vec3 v_local;
uniform vec4 u_color;
uniform vec4 u_mix;  // x: 1 adds light instead of covering
out vec4 o_color;

#ifdef TEXTURED
uniform sampler2D u_texture;
flat in float v_painted;
#endif

#ifdef GRAIN
uniform sampler2D u_noise;
#endif

#ifdef DISSOLVE
uniform sampler2D u_dither;
uniform vec4 u_dissolve;  // x: how much is there, y: 1 / size of the pattern in pixels
#endif

#ifdef VAPOUR
uniform vec4 u_rings;   // inner radius, outer radius, density, shift along
uniform vec4 u_shifts;  // inner x, y; outer x, y
uniform vec2 u_noiseShift;
uniform sampler2D u_noise;
#endif

#ifdef PIXEL_LIT
flat in vec3 v_normal;
flat in vec2 v_gloss;

vec3 ShinePixel(vec3 albedo, vec3 normal, vec3 way, float gloss, float glow) {
    vec3 light = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5);
    light += sunColor.rgb * max(dot(normal, sunWay.xyz), 0.0);
    vec3 mirrored = reflect(way, normal);
    vec3 glints = vec3(0.0);
    vec3 place = camera.xyz + v_way;
    int count = int(counts.x);
    for (int i = 0; i < count; ++i) {
        vec3 to = lightPlaces[i].xyz - place;
        float far = length(to);
        float reach = clamp(1.0 - far * lightPlaces[i].w, 0.0, 1.0);
        to /= max(far, 0.001);
        reach *= reach;
        light += lightColors[i].rgb * (reach * (0.25 + 0.75 * max(dot(normal, to), 0.0)));
        float glint = max(dot(mirrored, to), 0.0);
        glint *= glint;
        glint *= glint;
        glints += lightColors[i].rgb * (reach * glint * glint * glint * glint);
    }
    float glint = max(dot(mirrored, sunWay.xyz), 0.0);
    glint *= glint;
    glint *= glint;
    glint *= glint;
    glints += sunColor.rgb * glint * glint;
    float edge = 1.0 - clamp(-dot(way, normal), 0.0, 1.0);
    edge *= edge;
    vec3 color = albedo * mix(light, vec3(1.6), glow);
    vec3 around = mix(groundLight.rgb * 0.4, skyLight.rgb, clamp(mirrored.y * 0.7 + 0.5, 0.0, 1.0));
    color = mix(color, around, gloss * (0.05 + 0.45 * edge * edge));
    return color + glints * (gloss * gloss * 0.9);
}
#endif

void main() {
    vec3 color = v_color;
    float alpha = u_color.a;
    vec3 burn = vec3(0.0);

#ifdef DISSOLVE
    float pattern = texture(u_dither, gl_FragCoord.xy * u_dissolve.y).r * 0.9 + 0.05;
    float left = u_dissolve.x - pattern;
    if (left < 0.0) discard;
    burn = vec3(0.25, 0.75, 1.0) * max(1.0 - left * 9.0, 0.0) * step(u_dissolve.x, 0.97);
#endif

#ifdef VAPOUR
    float radius = length(v_local.xy);
    float around = atan(v_local.x, v_local.y) * 0.318;
    float mist = texture(u_noise, vec2(around * 2.0, v_local.z * 0.25 + radius * 0.2 + u_rings.w) + u_noiseShift).r;
    float inner = u_rings.x + u_shifts.x * (mist - 0.5), outer = u_rings.y + u_shifts.z * (mist - 0.5);
    float ring = smoothstep(inner, inner + 0.3 * (outer - inner), radius) * (1.0 - smoothstep(inner + 0.4 * (outer - inner), outer, radius));
    alpha *= clamp(ring * (u_rings.z + mist), 0.0, 1.0);
    color = Expose(skyLight.rgb + sunColor.rgb * 0.5);
    alpha *= 0.75;
#endif

#ifdef PIXEL_LIT
    color = ShinePixel(color, v_normal, normalize(v_way), v_gloss.x, v_gloss.y);
#endif

#ifdef TEXTURED
    vec4 pattern2 = texture(u_texture, v_uv);  // already multiplied by its alpha
    pattern2 = mix(vec4(1.0), pattern2, v_painted);
    alpha *= pattern2.a;
    color *= pattern2.rgb * pattern2.rgb / max(pattern2.a * pattern2.a, 0.001);
#endif

#ifdef GRAIN
    // Slanted, so that cliffs have their share. It has faded away at `GrainReach`.
    vec3 grain = texture(u_noise, (v_local.xz + v_local.y * vec2(0.6, -0.5)) / 170.0).rgb - 0.5;
    color *= 1.0 + dot(grain, vec3(0.3, 0.75, 0.45)) * max(1.0 - dot(v_way, v_way) / (1600.0 * 1600.0), 0.0);
#endif

#ifdef SHADOW
    vec2 outward = v_uv * 2.0 - 1.0;
    alpha *= smoothstep(1.0, 0.0, dot(outward, outward));
    o_color = vec4(0.0, 0.0, 0.0, alpha * (1.0 - FogAmount(length(v_way), v_way.y)));
#else
    float fog = FogAmount(length(v_way), v_way.y);
#ifndef UNLIT
    color = Expose(color);
#endif
    color = mix(color + burn, v_fog * (1.0 - u_mix.x), fog);
    o_color = vec4(sqrt(color) * alpha, alpha * (1.0 - u_mix.x));
#endif
}
#endif
)";

// ---- sky and water ----

const std::string_view SkyVertex = R"(
uniform vec3 u_right, u_up, u_forward;
out vec3 v_way;
out vec3 v_open;  // the sky without haze, and the fog before it; both change slowly across the picture
out vec3 v_fog;
const int Columns = 48, Rows = 27;
void main() {
    vec2 corner = vec2(gl_VertexID % (Columns + 1), gl_VertexID / (Columns + 1)) / vec2(Columns, Rows) * 2.0 - 1.0;
    v_way = u_forward + u_right * corner.x + u_up * corner.y;
    vec3 way = normalize(v_way);
    v_open = OpenSky(way.y);
    v_fog = FogTowards(way);
    gl_Position = vec4(corner, 1.0, 1.0);
}
)";

const std::string_view SkyPixel = R"(
in vec3 v_way, v_open, v_fog;
out vec4 o_color;
uniform sampler2D u_clouds;   // r: shape, gb: how it falls off along x and z
uniform vec4 u_cloudColor;    // a: how much of the sky they cover
uniform vec4 u_cloudPlace;    // xy: drift, z: which lightning, 0 to 1
uniform vec4 u_lightning;     // rgb
uniform vec4 u_seaFloor;      // a: how far the water is below
#ifdef PICTURE
uniform sampler2D u_top, u_bottom;
uniform vec4 u_pictures;      // x: 1 a panorama, 0 two halves
#endif

// A jagged line from the clouds down to the horizon, somewhere in the storm.
float Bolt(vec3 way) {
    float which = u_cloudPlace.z;
    float kinks = textureLod(u_clouds, vec2(which * 7.0, way.y * 1.1), 0.0).r * 0.75 +
                  textureLod(u_clouds, vec2(which * 3.0, way.y * 6.0), 0.0).r * 0.25;
    float aside = abs(dot(way.xz, vec2(-flashWay.z, flashWay.x)) + (which - 0.5) * 0.7 + (kinks - 0.5) * 0.13);
    float line = smoothstep(0.003, 0.001, aside) + 0.12 * smoothstep(0.03, 0.0, aside);
    return line * smoothstep(0.38, 0.26, way.y) * step(0.0, dot(way, flashWay.xyz));
}

void main() {
    vec3 way = normalize(v_way);
#ifdef PICTURE
    vec3 sky;
    if (u_pictures.x > 0.5) {
        sky = texture(u_top, vec2(atan(way.x, way.z) * 0.15915 + 0.5, acos(way.y) * 0.31831)).rgb;
    } else {
        vec2 place = way.xz / (1.0 + abs(way.y)) * 0.5 + 0.5;
        sky = way.y >= 0.0 ? texture(u_top, place).rgb : texture(u_bottom, place).rgb;
    }
    sky *= sky;
#else
    vec3 sky = v_open;
#endif
    sky = mix(sky, v_fog, HazeBefore(way.y));
    float sun = max(dot(way, sunWay.xyz), 0.0);
    float halo = sun * sun;
    halo *= halo;
    halo *= halo;
    float near = halo * halo * halo * halo;
    sky = Brighten(sky, sunColor.rgb * (0.1 * halo + 0.3 * near * near) * smoothstep(-0.02, 0.1, way.y));
    vec3 disc = sunColor.rgb * (smoothstep(0.99980, 0.99990, sun) * 4.0);

#ifndef PICTURE
    if (way.y > 0.01 && u_cloudColor.a > 0.0) {
        vec2 place = way.xz / (way.y + 0.18);
        vec3 form = texture(u_clouds, place * 0.09 + u_cloudPlace.xy).rgb;
        float lit = dot(form.gb - 0.5, sunWay.xz);
        float shape = form.r * 0.7 + texture(u_clouds, place * 0.43 + u_cloudPlace.xy * 2.1).r * 0.3;
        float edge = 0.92 - u_cloudColor.a * 0.9;
        float cover = smoothstep(edge, edge + 0.22, shape);
        cover *= smoothstep(0.01, 0.22, way.y) * 0.92;
        float relief = clamp(0.84 + lit * 0.9, 0.55, 1.0);
        vec3 cloud = u_cloudColor.rgb * relief + sunColor.rgb * (0.15 * halo * (1.0 - cover * 0.6));
        sky = mix(sky, cloud, cover);
        disc *= 1.0 - cover;
    }
#endif
    sky += disc * smoothstep(-0.01, 0.01, way.y);
#ifdef LIGHTNING
    vec3 flash = u_lightning.rgb + flashColor.rgb * pow(max(dot(way, flashWay.xyz), 0.0001), flashWay.w);
    sky += flash * smoothstep(0.0, 0.14, way.y) + Bolt(way) * flashColor.a * 2.0 * smoothstep(0.0, 0.03, way.y);
#endif
    if (u_seaFloor.a > 0.0 && way.y < 0.0) sky = v_fog;  // past the sea's edge
    o_color = vec4(sqrt(sky), 1.0);
}
)";

// A disc around the point below the camera, in rings that widen outwards.
const std::string_view WaterVertex = R"(
uniform vec4 u_size;  // x: half, y: height, z: 1 behind all else, however far that is
uniform vec4 u_seaFloor;
out vec3 v_way;
out vec3 v_fog;
out vec3 v_mirroredFog;
const int Rings = 12, Spokes = 48;
void main() {
    float angle = float(gl_VertexID % Spokes) * (6.2831853 / float(Spokes));
    float out1 = float(gl_VertexID / Spokes) / float(Rings);
    vec2 corner = vec2(cos(angle), sin(angle)) * (u_size.x * out1 * out1 * out1);
    vec3 place = vec3(camera.x + corner.x, u_size.y, camera.z + corner.y);
    v_way = place - camera.xyz;
    float far = length(v_way);
    vec3 way = v_way / far;
#ifdef FLOOR
    vec3 ground = Expose(u_seaFloor.rgb * (skyLight.rgb + sunColor.rgb * max(sunWay.y, 0.0)));
    v_fog = mix(ground, FogTowards(way), FogAmount(far, v_way.y));
#else
    v_fog = FogTowards(way, far);
    v_mirroredFog = FogTowards(vec3(way.x, abs(way.y), way.z));
#endif
    gl_Position = viewProjection * vec4(place, 1.0);
    if (u_size.z > 0.5) gl_Position.z = gl_Position.w * 0.999999;
}
)";

const std::string_view WaterPixel = R"(
in vec3 v_way;
in vec3 v_fog;
in vec3 v_mirroredFog;
out vec4 o_color;
#ifdef FLOOR
void main() {
    o_color = vec4(sqrt(v_fog), 1.0);
}
#else
uniform sampler2D u_waves;   // rg: slope
uniform vec4 u_wavePlace[2]; // xy: where the camera is in the pattern, z: scale
uniform vec4 u_shallow;      // a: strength of the waves
uniform vec4 u_deep;         // a: clearness

void main() {
    float far = length(v_way);
    vec3 way = v_way / far;
    vec2 slope = texture(u_waves, v_way.xz * u_wavePlace[0].z + u_wavePlace[0].xy).rg +
                 texture(u_waves, v_way.zx * u_wavePlace[1].z + u_wavePlace[1].xy).rg - 1.0;
    float calm = 1.0 / (1.0 + far * 0.0022);
    vec3 normal = normalize(vec3(slope.x * u_shallow.a * calm, 1.0, slope.y * u_shallow.a * calm));
    float facing = max(-dot(way, normal), 0.0);
    float edge = 1.0 - facing;
    float edge2 = edge * edge;
    float mirror = 0.03 + 0.82 * edge2 * edge2 * edge;

    vec3 mirrored = reflect(way, normal);
    mirrored.y = abs(mirrored.y);
    vec3 sky = mix(OpenSky(mirrored.y), v_mirroredFog, HazeBefore(mirrored.y));
    vec3 light = skyLight.rgb + sunColor.rgb * 0.6;
    float lift = clamp(0.35 + (slope.x + slope.y) * 0.35, 0.0, 1.0);
    vec3 body = mix(u_deep.rgb, u_shallow.rgb, lift * 0.5) * light;
    float glint = max(dot(mirrored, sunWay.xyz), 0.0);
    glint *= glint;
    glint *= glint;
    glint *= glint;
    glint *= glint * glint;  // to the 24th
    float core = glint * glint;
    core *= core;
    glint = core * core * (0.3 + 1.2 * calm) + glint * 0.1;

    vec3 color = Brighten(mix(Expose(body), sky, mirror), min(sunColor.rgb * glint, 1.0));
    float fog = FogAmount(far, v_way.y);
    color = mix(color, v_fog, fog);
    float alpha = mix(1.0 - u_deep.a * facing, 1.0, fog);
    o_color = vec4(sqrt(color) * alpha, alpha);
}
#endif
)";

// ---- soft sprites and flat canvases ----

const std::string_view SpriteVertex = R"(
layout(location = 0) in vec3 a_position;
layout(location = 1) in vec2 a_uv;
layout(location = 2) in vec4 a_color;
uniform mat4 u_view;
out vec2 v_uv;
out vec4 v_color;
void main() {
    v_uv = a_uv;
    v_color = a_color;
    gl_Position = u_view * vec4(a_position, 1.0);
}
)";

const std::string_view SpritePixel = R"(
in vec2 v_uv;
in vec4 v_color;
uniform sampler2D u_shapes;  // already multiplied by its alpha
out vec4 o_color;
void main() {
    o_color = texture(u_shapes, v_uv) * v_color;
}
)";

const std::string_view CanvasVertex = R"(
layout(location = 0) in vec2 a_position;
layout(location = 1) in vec2 a_uv;
layout(location = 2) in vec4 a_color;
uniform mat4 u_view;
out vec2 v_uv;
out vec4 v_color;
void main() {
    v_uv = a_uv;
    v_color = vec4(a_color.rgb * a_color.a, a_color.a);
    gl_Position = u_view * vec4(a_position, 0.0, 1.0);
}
)";

const std::string_view CanvasPixel = R"(
in vec2 v_uv;
in vec4 v_color;
uniform sampler2D u_texture;
out vec4 o_color;
void main() {
#ifdef ALPHA_ONLY
    o_color = v_color * texture(u_texture, v_uv).a;
#else
    o_color = v_color * texture(u_texture, v_uv);
#endif
#ifdef MASK
    if (o_color.a < 0.5) discard;
#endif
}
)";

// ---- the finished picture ----

const std::string_view ScreenVertex = R"(
out vec2 v_uv;
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    v_uv = corner * 0.5 + 0.5;
    gl_Position = vec4(corner, 0.0, 1.0);
}
)";

const std::string_view BrightPixel = R"(
in vec2 v_uv;
uniform sampler2D u_picture;
uniform vec4 u_step;  // xy: one pixel of the source, z: threshold
out vec4 o_color;
void main() {
    vec3 sum = texture(u_picture, v_uv + u_step.xy).rgb + texture(u_picture, v_uv - u_step.xy).rgb +
               texture(u_picture, v_uv + vec2(u_step.x, -u_step.y)).rgb + texture(u_picture, v_uv + vec2(-u_step.x, u_step.y)).rgb;
    sum *= 0.25;
    float strongest = max(sum.r, max(sum.g, sum.b));
    float over = clamp((strongest - u_step.z) / max(1.0 - u_step.z, 0.01), 0.0, 1.0);
    o_color = vec4(sum * over * over * over, 1.0);
}
)";

const std::string_view BlurPixel = R"(
in vec2 v_uv;
uniform sampler2D u_picture;
uniform vec4 u_step;  // xy: one pixel along the blur
out vec4 o_color;
void main() {
    vec3 sum = texture(u_picture, v_uv).rgb * 0.2270;
    sum += (texture(u_picture, v_uv + u_step.xy * 1.385).rgb + texture(u_picture, v_uv - u_step.xy * 1.385).rgb) * 0.3162;
    sum += (texture(u_picture, v_uv + u_step.xy * 3.231).rgb + texture(u_picture, v_uv - u_step.xy * 3.231).rgb) * 0.0703;
    o_color = vec4(sum, 1.0);
}
)";

const std::string_view FinishPixel = R"(
in vec2 v_uv;
uniform sampler2D u_picture;
uniform sampler2D u_glow;
uniform sampler3D u_table;
uniform vec4 u_finish;  // x: glow, y and z: scale and shift into the table
uniform vec4 u_pixel;   // xy: size of one
out vec4 o_color;

#ifdef SMOOTH
// Where brightness jumps, mixes pixels along the edge and so hides its steps.
vec3 SmoothEdge(vec3 here) {
    const vec3 Bright = vec3(0.30, 0.59, 0.11);
    vec2 between = u_pixel.xy * 0.5;
    // each between four pixels
    float a = dot(texture(u_picture, v_uv + vec2(-between.x, -between.y)).rgb, Bright);
    float b = dot(texture(u_picture, v_uv + vec2(between.x, -between.y)).rgb, Bright);
    float c = dot(texture(u_picture, v_uv + vec2(-between.x, between.y)).rgb, Bright);
    float d = dot(texture(u_picture, v_uv + vec2(between.x, between.y)).rgb, Bright);
    vec2 along = vec2((c + d) - (a + b), (a + c) - (b + d));
    float jump = max(abs(along.x), abs(along.y));
    float share = clamp(jump * 8.0 - 0.35, 0.0, 1.0);
    along = along / max(min(abs(along.x), abs(along.y)) + jump * 0.12, 0.0001);
    along = clamp(along, -4.0, 4.0) * u_pixel.xy;
    return mix(here, (texture(u_picture, v_uv + along * 0.35).rgb + texture(u_picture, v_uv - along * 0.35).rgb) * 0.5, share);
}
#endif

void main() {
    vec3 color = texture(u_picture, v_uv).rgb;
#ifdef SMOOTH
    color = SmoothEdge(color);
#endif
#ifdef GLOW
    color += texture(u_glow, v_uv).rgb * u_finish.x * (1.0 - color * 0.5);
#endif
#ifdef TABLE
    color = texture(u_table, clamp(color, 0.0, 1.0) * u_finish.y + u_finish.z).rgb;
#endif
    o_color = vec4(color, 1.0);
}
)";

}  // namespace Kite::ShaderSources
