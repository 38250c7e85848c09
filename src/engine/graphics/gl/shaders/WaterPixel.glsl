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
                 texture(u_waves, mat2(0.8, -0.6, 0.6, 0.8) * v_way.xz * u_wavePlace[1].z + u_wavePlace[1].xy).rg - 1.0;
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
    float shades = min(calm * 1.6, 1.0);  // far away one would see that they repeat
    float lift = clamp(0.35 + (slope.x + slope.y) * 0.35 * shades, 0.0, 1.0);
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
