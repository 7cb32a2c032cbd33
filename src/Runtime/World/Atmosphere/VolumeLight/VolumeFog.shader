// Exponential distance fog that glows towards the directional lights, with screen-space shafts. The output is premultiplied.
shader "Brennik/VolumeFog"

property float _SrcBlendMode = 1
property float _DstBlendMode = 0

common
#include "post.glsl"
#include "daynight.glsl"
end

pass Fog
    fullscreen
    fragment
        const int MAX_LIGHTS = 16;
        uniform sampler2D _CameraDepthTexture;
        uniform vec4 _ClimoraFogColor;
        uniform float _ClimoraFogStartDepth, _ClimoraFogEndDepth, _ClimoraFogLinearFogFactor, _ClimoraFogFactorMax, _ClimoraFogFactorMultiplier;
        uniform float _ClimoraFogLightAbsorption, _ClimoraFogDensityScatter, _ClimoraFogDirectionalLightScatterIntensity;
        uniform float _ClimoraFogCloudShadowStrength, _ClimoraCloudGlobalShadow;
        uniform vec4 _ClimoraFogSunShaftsParam1;                        // step, sample count, brightness, 1 / count
        uniform vec4 _ClimoraFogSunShaftsParam2;                        // gain, decay, dither
        uniform vec4 _ClimoraFogSunShaftsTintColor;
        uniform vec4 _ClimoraDirLightColor[MAX_LIGHTS];                 // sRGB, intensity
        uniform vec4 _ClimoraDirLightViewportPosition[MAX_LIGHTS];      // w fades away from the screen's centre
        uniform vec4 _ClimoraDirLightVar1[MAX_LIGHTS];                  // z = shaft strength, w = intensity with the horizon boost
        uniform vec4 _ClimoraDirLightPosition[MAX_LIGHTS];              // towards the light; w = 0 ends the list
        uniform vec4 _ClimoraDirLightPower[MAX_LIGHTS];                 // exponent, multiplier

        // How much sky lies between this pixel and a light on the screen.
        float shaft(vec2 light)
        {
            vec2 stride = (light - uv) * _ClimoraFogSunShaftsParam1.x;
            vec2 at = uv + stride * pixelNoise() * _ClimoraFogSunShaftsParam2.z;
            float sum = 0.0, weight = 1.0;
            for (int i = 0; i < int(_ClimoraFogSunShaftsParam1.y); i++)
            {
                at += stride;
                sum += weight * step(1.0, tap(_CameraDepthTexture, clamp(at, 0.001, 0.999)).r);
                weight *= _ClimoraFogSunShaftsParam2.y;
            }
            return sum * _ClimoraFogSunShaftsParam1.w * _ClimoraFogSunShaftsParam1.z * _ClimoraFogSunShaftsParam2.x;
        }

        void main()
        {
            vec3 seen = viewPositionAt(uv, tap(_CameraDepthTexture, uv).r);
            vec3 direction = mat3(inverseView) * normalize(seen);
            float thickness = max(min(length(seen), _ClimoraFogEndDepth) - _ClimoraFogStartDepth, 0.0);
            float opacity = saturate(min((1.0 - exp(-_ClimoraFogLinearFogFactor * thickness)) * _ClimoraFogFactorMultiplier, _ClimoraFogFactorMax));

            vec3 scattered = vec3(0.0), shafts = vec3(0.0);
            for (int i = 0; i < MAX_LIGHTS && _ClimoraDirLightPosition[i].w != 0.0; i++)
            {
                vec3 tint = srgbToLinear(_ClimoraDirLightColor[i].rgb);
                vec4 body = _ClimoraDirLightVar1[i], onScreen = _ClimoraDirLightViewportPosition[i];
                float phase = pow(max(dot(direction, _ClimoraDirLightPosition[i].xyz), 0.00001), _ClimoraDirLightPower[i].x);
                scattered += tint * max(_ClimoraDirLightColor[i].w, body.w) * phase * _ClimoraDirLightPower[i].y;
                if (onScreen.z > 0.0 && body.z > 0.0)
                    shafts += tint * onScreen.w * body.z * phase * shaft(onScreen.xy);
            }
            scattered *= 0.25 * _ClimoraFogDirectionalLightScatterIntensity * _ClimoraFogDensityScatter * _ClimoraFogLightAbsorption;
            float cloudShadow = mix(1.0, _ClimoraCloudGlobalShadow, _ClimoraFogCloudShadowStrength);
            vec3 light = _ClimoraFogColor.rgb * (dayNightTint() + scattered * cloudShadow) * opacity;
            target = vec4(light + shafts * _ClimoraFogSunShaftsTintColor.rgb * cloudShadow * sqrt(opacity), opacity);
        }
    end

pass Copy
    fullscreen
    blend _SrcBlendMode _DstBlendMode
    fragment
        void main() { target = tap(_MainTex, uv); }
    end
