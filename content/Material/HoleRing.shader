// _CustomMask.x fills the ring clockwise from the top: empty at -0.766, full at 0.036
uniform vec4 _CustomMask;
vec2 place = uv * 2.0 - 1.0;
float radius = length(place);
float turn = fract(atan(place.x, place.y) / 6.2831853);
float share = (_CustomMask.x + 0.766) / 0.802;
float band = smoothstep(0.9, 0.92, radius) * smoothstep(1.0, 0.98, radius);
float filled = step(turn, share) * step(0.001, share);
return vec4(mix(vec3(0.1, 0.08, 0.16), tint.rgb, filled), tint.a * band * mix(0.6, 1.0, filled));
