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
