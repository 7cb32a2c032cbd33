// Fog over the finished image, thickest near the ground and far away.
shader "SrpEngine/ScreenHeightFog"

property color _Color = #a0b0c8
property vector _Heights = 0 4 0 0      // it thins out from x up to y
property float _Density = 0.08          // per metre

common
#include "post.glsl"
end

pass Forward
    fullscreen
    fragment
        uniform sampler2D _CameraDepthTexture;
        void main()
        {
            vec3 point = viewPositionAt(uv, tap(_CameraDepthTexture, uv).r);
            float height = (inverseView * vec4(point, 1.0)).y;
            float opacity = (1.0 - smoothstep(_Heights.x, _Heights.y, height)) * (1.0 - exp(-_Density * length(point)));
            vec4 scene = tap(_MainTex, uv);
            target = vec4(mix(scene.rgb, _Color.rgb, opacity * _Color.a), scene.a);
        }
    end
