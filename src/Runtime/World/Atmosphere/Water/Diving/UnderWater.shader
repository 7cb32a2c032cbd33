// The view from below a water's surface: a swaying image, absorption and fog along the way through the water, and caustics.
shader "Brennik/UnderWater"

property float _UnderWaterHeight = 0
property color _MainColor = #1f6470         // of the fog; the day/night clock tints it
property vector _Absorption = 0.3 0.07 0.05 0   // of red, green and blue, for each metre
property float _Density = 0.16              // of the fog, for each metre
property float _Caustics = 0.8
property float _Sway = 0.003                // in image sizes

common
#include "post.glsl"
#include "daynight.glsl"
end

pass UnderWater
    fullscreen
    fragment
        uniform sampler2D _CameraDepthTexture;

        // Bright lines where two warped waves cancel.
        float caustics(vec2 at)
        {
            at = at * 5.0 + sin(at.yx * 3.7 + time.x * vec2(0.9, 1.1));
            float ridge = 1.0 - 0.5 * abs(sin(at.x + time.x) + sin(at.y * 1.2 - time.x * 0.8));
            return pow(ridge, 8.0);
        }

        void main()
        {
            vec2 at = uv + _Sway * sin(uv.yx * vec2(19.0, 14.0) + time.x * vec2(1.7, 1.3)) * saturate(20.0 * min(min(uv.x, uv.y), 1.0 - max(uv.x, uv.y)));
            vec4 scene = tap(_MainTex, at);
            vec3 eye = viewPosition();
            vec3 ray = mat3(inverseView) * viewPositionAt(at, tap(_CameraDepthTexture, at).r);
            float depth = _UnderWaterHeight - (eye.y + ray.y);
            // A ray that leaves the water ends at the surface.
            float way = length(ray) * (depth < 0.0 ? saturate((_UnderWaterHeight - eye.y) / max(ray.y, 0.0001)) : 1.0);

            vec3 color = scene.rgb * (1.0 + _Caustics * caustics(eye.xz + ray.xz) * saturate(depth * 4.0));
            color *= exp(-_Absorption.rgb * (way + max(depth, 0.0)));
            vec3 fog = _MainColor.rgb * dayNightTint() * (1.0 + 0.8 * normalize(ray).y);
            target = vec4(mix(fog, color, exp(-_Density * way)), scene.a);
        }
    end
