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

uniform vec4 u_mix;  // y: how far land has settled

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
out vec3 v_normal;
out vec3 v_surface;
#endif
#ifdef TEXTURED
flat out float v_painted;
#endif

vec3 Shine(vec3 albedo, vec3 normal, vec3 way, vec3 surface);  // its gloss, glow and shade

void main() {
    vec4 place = u_pose * vec4(a_position + vec3(0.0, a_uv.x * u_mix.y, 0.0), 1.0);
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
    vec3 color = Expose(Shine(albedo, normal, way, a_surface.yzw));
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
    v_surface = a_surface.yzw;
    v_color = albedo;
#else
    v_color = Shine(albedo, normal, way, a_surface.yzw);
#endif
#endif
#endif
}

vec3 Shine(vec3 albedo, vec3 normal, vec3 way, vec3 surface) {
    float gloss = surface.x;
    vec3 sun = sunColor.rgb * (1.0 - surface.z);
    vec3 light = Ambient(normal) + sun * max(dot(normal, sunWay.xyz), 0.0);
    vec3 color = albedo * mix(light, vec3(1.6), surface.y);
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
        color += sun * (gloss * gloss * 0.9 * glint * glint);
    }
    return color;
}
