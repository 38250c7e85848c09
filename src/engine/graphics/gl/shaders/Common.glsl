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

// What sky and ground throw on a surface. Across the sun's way there is more from one side than from the other, so that
// rock has facets in the shade, too.
vec3 Ambient(vec3 normal) {
    float side = dot(normal.xz, vec2(sunWay.z, -sunWay.x));
    return mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5) * (1.0 + 0.45 * side);
}
