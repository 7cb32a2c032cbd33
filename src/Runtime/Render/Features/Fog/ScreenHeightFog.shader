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
        // The antiderivative of a density that is 1 below level 0 and falls linearly to 0 at level 1.
        float densityIntegral(float level)
        {
            float inside = saturate(level);
            return min(level, 0.0) + inside - 0.5 * inside * inside;
        }

        // Averaged along the whole view ray; the density at its end alone would cut the fog off at the horizon.
        float meanDensity(float fromHeight, float toHeight)
        {
            vec2 levels = (vec2(fromHeight, toHeight) - _Heights.x) / max(_Heights.y - _Heights.x, 1e-3);
            float rise = levels.y - levels.x;
            return abs(rise) < 1e-3 ? saturate(1.0 - levels.x) : (densityIntegral(levels.y) - densityIntegral(levels.x)) / rise;
        }

        void main()
        {
            vec3 point = viewPositionAt(uv, tap(_CameraDepthTexture, uv).r);
            float density = _Density * meanDensity(inverseView[3].y, (inverseView * vec4(point, 1.0)).y);
            float opacity = 1.0 - exp(-density * length(point));
            vec4 scene = tap(_MainTex, uv);
            target = vec4(mix(scene.rgb, _Color.rgb, opacity * _Color.a), scene.a);
        }
    end
