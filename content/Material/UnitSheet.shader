// camp cloth is painted in magenta light, which takes the camp's colour
float camp = max(min(texel.r, texel.b) - texel.g, 0.0);
vec3 color = texel.rgb - vec3(camp, 0.0, camp) + camp * tint.rgb;
color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), effect.x);
return vec4(mix(color, vec3(1.0), effect.y), texel.a * tint.a);
