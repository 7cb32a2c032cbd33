// Fog that lies below a height and leaves the ground near the camera clear. A material fogs in whichever pass it is run with.
shader "Brennik/HeightFog"

property color _NearColor = #c8d2dc
property color _FarColor = #aebfd4
property vector _Heights = 0 4 0 0      // densest below x, gone above y
property vector _Distances = 5 60 0 0   // begins at x, densest from y on
property float _Density = 0.9

common
#include "post.glsl"
#ifdef FRAGMENT
uniform sampler2D _CameraDepthTexture;
uniform sampler2D _CameraDepthTexture2;     // with the transparent objects

vec4 foggedFrame(float depth)
{
    vec4 scene = tap(_MainTex, uv);
    vec3 seen = viewPositionAt(uv, depth);
    float height = (inverseView * vec4(seen, 1.0)).y;
    float farness = saturate((length(seen) - _Distances.x) / max(_Distances.y - _Distances.x, 0.001));
    float lowness = saturate((_Heights.y - height) / max(_Heights.y - _Heights.x, 0.001));
    return vec4(mix(scene.rgb, mix(_NearColor.rgb, _FarColor.rgb, farness), saturate(_Density * farness * lowness * lowness)), scene.a);
}
#endif
end

pass AfterTransparents
    fullscreen
    fragment
        void main() { target = foggedFrame(tap(_CameraDepthTexture2, uv).r); }
    end

pass BeforeTransparents
    fullscreen
    fragment
        void main() { target = foggedFrame(tap(_CameraDepthTexture, uv).r); }
    end
