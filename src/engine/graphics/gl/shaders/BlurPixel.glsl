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
