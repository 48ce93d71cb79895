// a whirl whose rim has the tint
vec2 place = uv * 2.0 - 1.0;
float radius = length(place);
float whirl = 0.5 + 0.5 * sin(3.0 * atan(place.y, place.x) + 11.0 * radius);
vec3 color = mix(vec3(0.03, 0.0, 0.08), tint.rgb, smoothstep(0.35, 1.0, radius) * (0.35 + 0.65 * whirl));
return vec4(color, tint.a * smoothstep(1.0, 0.94, radius));
