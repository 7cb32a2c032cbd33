// Light shafts from the sun. The layer holds their source in red and the sun's disc in green.
shader "Brennik/SunShafts"

common
#include "fullscreen.glsl"
#include "sky.glsl"
end

pass Composite
    cull off
    depthtest off
    depthwrite off
    keywords DAYNIGHT_ON
    vertex
        uniform vec4 _SunRadialColor, _DayNightSunColor;
        uniform float _SunColorIntensity;
        flat out vec3 shaftColor, discColor;
        void main()
        {
            fullscreenVertex();
            shaftColor = _SunRadialColor.rgb;
        #ifdef DAYNIGHT_ON
            shaftColor *= _DayNightSunColor.rgb;
        #endif
            discColor = _DayNightSunColor.rgb * _SunColorIntensity;
        }
    end
    fragment
        uniform sampler2D _MainTex, _WeatherTex, _SunTex;
        flat in vec3 shaftColor, discColor;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 scene = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0);
            vec3 light = shaftColor * textureLod(_SunTex, uv, 0.0).r + discColor * textureLod(_WeatherTex, uv, 0.0).g;
            target = vec4(scene.rgb + light * max(1.0 - scene.rgb, 0.0), scene.a);
        }
    end

pass Blur
    fullscreen
    fragment
        #include "shaftblur.glsl"
        layout(location = 0) out vec4 target;
        void main() { target = vec4(blurTowardsSun(uv)); }
    end

pass Layer
    cull off
    depthtest off
    depthwrite off
    vertex
        out vec3 ray;
        void main()
        {
            fullscreenVertex();
            vec3 eye;
            ray = viewRay(position.xy, eye);
        }
    end
    fragment
        uniform sampler2D _CameraDepthTexture, _RayNoise;
        uniform vec4 _SunWorldPos, _SunParams;
        uniform vec4 _RayNoiseFlow;     // the noise's drift in xy, its scale in z
        uniform float _SunScattered, _SunScale, _WeatherSystemTime;
        in vec3 ray;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec3 offset = normalize(ray) - normalize(_SunWorldPos.xyz);
            float fromSun = length(offset) * _SunParams.x / _SunParams.y;
            float isSky = step(1.0, textureLod(_CameraDepthTexture, uv, 0.0).r);
            // The noise varies only around the sun, so it breaks the glow into rays.
            vec3 around = offset / max(length(offset), 0.0001);
            float rays = textureLod(_RayNoise, (around.xy + around.zz) * 0.25 * _RayNoiseFlow.z + _RayNoiseFlow.xy * _WeatherSystemTime * 0.02, 0.0).r;
            float glow = pow(max(1.0 - fromSun, 0.0001), 4.0 / max(_SunScattered, 0.01));
            target = vec4(glow * smoothstep(0.25, 0.75, rays), square(max(1.0 - fromSun / _SunScale, 0.0)), 0.0, 1.0) * isSky;
        }
    end
