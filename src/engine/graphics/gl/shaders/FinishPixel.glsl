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
    color += texture(u_glow, v_uv).rgb * u_finish.x * (1.0 - color);
#endif
#ifdef TABLE
    color = texture(u_table, clamp(color, 0.0, 1.0) * u_finish.y + u_finish.z).rgb;
#endif
    o_color = vec4(color, 1.0);
}
