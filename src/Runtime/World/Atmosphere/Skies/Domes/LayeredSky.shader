// A gradient from the horizon up, with optional layers: a second gradient, a star cubemap, a moon and the sun's glow.
shader "Brennik/LayeredSky"
queue background

property texture _MainTex = white
property texture _BlendTex = white
property texture _MoonTex = white
property cube _SpaceTex = black
property float _Stretch = 16
property float _Exposure = 1

common
#include "skydome.glsl"
#include "daynight.glsl"
end

pass Sky
    cull off
    depthwrite off
    keywords SUN_ON MOON_ON SPACE_ON BLEND_ON
    vertex
        uniform vec4 _MainLightDirection, _SunColor;
        flat out vec3 tint, sunGlow;
        void main()
        {
            skyVertex(position);
            tint = dayNightTint() * _Exposure;
            // Without a light there is no direction in which the sun stands.
            sunGlow = _MainLightDirection.xyz == vec3(0.0) ? vec3(0.0) : _SunColor.rgb;
        }
    end
    fragment
        uniform vec4 _MainLightDirection;
        uniform vec4 _MoonDirSize;      // the moon's light travels along xyz; w is inversely proportional to its size
        uniform mat4 _SpaceTrans;
        uniform float _SunOffset, _MoonAlpha, _SpaceAlpha, _BlendFactor;
        flat in vec3 tint, sunGlow;
        void main()
        {
            vec3 d = normalize(direction);
            float stretched = max(d.y, 0.0) * _Stretch * 0.25;
            vec2 at = vec2(0.5, stretched / (stretched + 1.0 - max(d.y, 0.0) + 0.0001));
            vec3 color = textureLod(_MainTex, at, 0.0).rgb;
        #ifdef BLEND_ON
            color = mix(color, textureLod(_BlendTex, at, 0.0).rgb, _BlendFactor);
        #endif
            color *= tint;
        #ifdef SPACE_ON
            color += textureLod(_SpaceTex, mat3(_SpaceTrans) * d, 0.0).rgb * _SpaceAlpha;
        #endif
        #ifdef SUN_ON
            float cosine = dot(d, normalize(_MainLightDirection.xyz + vec3(0.0, _SunOffset, 0.0001)));
            color += sunGlow * (lobe(cosine, 30.0) + 8.0 * square(lobe(cosine, 3000.0)));
        #endif
        #ifdef MOON_ON
            vec3 right = normalize(cross(_MoonDirSize.xyz, vec3(0.0001, 1.0, 0.0)));
            vec2 disc = vec2(dot(d, right), dot(d, cross(right, _MoonDirSize.xyz))) * _MoonDirSize.w * 12.0;
            vec4 moon = textureLod(_MoonTex, disc * 0.5 + 0.5, 0.0);
            color = mix(color, moon.rgb, moon.a * _MoonAlpha * smoothstep(1.0, 0.94, length(disc)) * step(dot(d, _MoonDirSize.xyz), 0.0));
        #endif
            target = vec4(color, 1.0);
        }
    end
