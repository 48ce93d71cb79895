// nothing beyond the mask's rectangle, which is in pixels of the window: left, bottom, right, top
uniform float _ParticleClip;
uniform vec4 _ClipPixels;
vec4 color = texel * tint;
color.rgb = mix(mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), effect.x), vec3(1.0), effect.y);
vec2 place = gl_FragCoord.xy;
bool isInside = all(greaterThan(place, _ClipPixels.xy)) && all(lessThan(place, _ClipPixels.zw));
return vec4(color.rgb, _ParticleClip < 0.5 || isInside ? color.a * (1.0 - effect.z) : 0.0);
