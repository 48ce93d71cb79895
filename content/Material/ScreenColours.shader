uniform float _Brightness;
uniform float _Saturation;
uniform float _Contrast;
vec3 c = texel.rgb * _Brightness;
c = mix(vec3(dot(c, vec3(0.2126, 0.7152, 0.0722))), c, _Saturation);
return vec4(mix(vec3(0.5), c, _Contrast), texel.a);
