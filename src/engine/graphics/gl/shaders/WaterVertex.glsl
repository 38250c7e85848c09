// A disc around the point below the camera, in rings that widen outwards.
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
