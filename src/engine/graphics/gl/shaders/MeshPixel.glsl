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
in vec3 v_normal;
in vec3 v_surface;  // its gloss, glow and shade

vec3 ShinePixel(vec3 albedo, vec3 normal, vec3 way, vec3 surface) {
    float gloss = surface.x;
    vec3 sun = sunColor.rgb * (1.0 - surface.z);
    vec3 light = Ambient(normal) + sun * max(dot(normal, sunWay.xyz), 0.0);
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
    glints += sun * glint * glint;
    float edge = 1.0 - clamp(-dot(way, normal), 0.0, 1.0);
    edge *= edge;
    vec3 color = albedo * mix(light, vec3(1.6), surface.y);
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
    color = ShinePixel(color, v_normal, normalize(v_way), v_surface);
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
    float near = max(1.0 - dot(v_way, v_way) / (1600.0 * 1600.0), 0.0);
    color *= 1.0 + dot(grain, vec3(0.3, 0.75, 0.45)) * near;
    // Rock lies in layers, here thick and there thin, whose edges have crumbled.
    float layer = fract(v_local.y * 0.011 + abs(fract(v_local.y * 0.005) - 0.5) * 1.3 + grain.g * 0.32);
    color *= 1.0 - clamp(abs(layer - 0.5) * 32.0 - 7.5, 0.0, 1.0) * 0.2 * min(near * 3.0, 1.0) * v_uv.y;
#endif

#ifdef SHADOW
    vec2 outward = v_uv * 2.0 - 1.0;
    alpha *= 1.0 - smoothstep(0.0, 1.0, dot(outward, outward));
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
