// Ray-marches a cloud layer into the azimuthal projection that the hemisphere mesh shows. The result is premultiplied.
shader "Brennik/MarchedClouds"

property float _uCloudsMovementSpeed = 0.001
property float _uCloudsTurbulenceSpeed = 0.004
property float _Coverage = 0.5
property float _uLightning = 0.3        // the strength of the direct light, whose colour is _uLightningColor
property color _uLightningColor = #ffffff
property color _uCloudsColor = #ffffff
property color _uCloudsAmbientColorBottom = #7888a8
property color _uCloudsAmbientColorTop = #c0d0f0
property float _uColorBottomLerpMultip = 3
property float _uColorTopLerpMultip = 10
property color _uSunColor = #ffffff
property float _uAttenuation = 1
property color _uMoonColor = #8098d0
property float _uMoonAttenuation = 0

common
#include "fullscreen.glsl"
#include "sky.glsl"
uniform vec4 _uJitter;
uniform float _uSize;
end

pass March
    fullscreen
    fragment
        uniform sampler2D _uBaseNoise;
        uniform sampler3D _uDetailNoise;
        uniform vec4 _MainLightDirection, _uMoonDir;
        uniform float _uRaymarchOffset, _uBaseCloudOffset, _uDetailCloudOffset;
        layout(location = 0) out vec4 target;

        const int Steps = 12;
        const float RimAngle = 1.586663;
        const float Thickness = 0.22;       // in multiples of the layer's altitude, like all lengths here

        float shapeAt(vec2 plane, float height)
        {
            vec2 base = textureLod(_uBaseNoise, plane * 0.24 + _uBaseCloudOffset, 0.0).rg;
            return base.r + 0.3 * (base.g - 0.5) - 1.0 + _Coverage - 0.3 * square(height - 0.2);
        }

        void main()
        {
            vec2 disc = (floor(gl_FragCoord.xy) * 4.0 + _uJitter.xy + 0.5) / _uSize * 2.0 - 1.0;
            float angle = min(length(disc), 1.0) * RimAngle;
            vec3 d = vec3(normalize(disc) * sin(angle), cos(angle)).xzy;
            vec2 slope = d.xz / (d.y + 0.12);
            vec3 direct = _uLightningColor.rgb * _uLightning * 2.0
                + _uSunColor.rgb * _uAttenuation * (0.25 + lobe(dot(d, _MainLightDirection.xyz), 25.0))
                + _uMoonColor.rgb * _uMoonAttenuation * (0.25 + lobe(dot(d, _uMoonDir.xyz), 40.0));
            vec4 sum = vec4(0.0);
            for (int i = 0; i < Steps; i++)
            {
                float height = (float(i) + 0.4 + 0.2 * fract(_uRaymarchOffset)) / float(Steps);
                vec2 plane = slope * (1.0 + height * Thickness);
                float detail = textureLod(_uDetailNoise, vec3(plane * 1.5, height * 0.4 + _uDetailCloudOffset), 0.0).r;
                float density = max(shapeAt(plane, height) - 0.2 * (0.85 - detail), 0.0);
                float shadow = max(shapeAt(plane + _MainLightDirection.xz * 0.15, height + _MainLightDirection.y * 0.3), 0.0);
                vec3 ambient = _uCloudsAmbientColorBottom.rgb * exp(-height * _uColorBottomLerpMultip * 0.2) + _uCloudsAmbientColorTop.rgb * height * _uColorTopLerpMultip * 0.1;
                sum += vec4((ambient + direct * exp(-shadow * 16.0)) * _uCloudsColor.rgb, 1.0) * (1.0 - sum.a) * (1.0 - exp(-density * 11.0));
            }
            target = sum * smoothstep(0.02, 0.18, d.y);
        }
    end

pass Merge
    fullscreen
    fragment
        uniform sampler2D _uLowresCloudTex, _uPreviousCloudTex;
        layout(location = 0) out vec4 target;
        void main()
        {
            ivec2 texel = ivec2(gl_FragCoord.xy);
            // Neighbourhood clamping: without it, a change of the light shows as a 4 x 4 pattern until all texels have had their turn.
            ivec2 last = textureSize(_uLowresCloudTex, 0) - 1;
            ivec2 block = clamp((texel - ivec2(_uJitter.xy)) >> 2, ivec2(0), last), next = min(block + 1, last);
            vec4 fresh = texelFetch(_uLowresCloudTex, block, 0), opposite = texelFetch(_uLowresCloudTex, next, 0);
            vec4 right = texelFetch(_uLowresCloudTex, ivec2(next.x, block.y), 0), above = texelFetch(_uLowresCloudTex, ivec2(block.x, next.y), 0);
            vec4 low = min(min(fresh, opposite), min(right, above)), high = max(max(fresh, opposite), max(right, above));
            vec4 margin = 0.25 * (high - low);
            vec4 history = clamp(texelFetch(_uPreviousCloudTex, texel, 0), low - margin, high + margin);
            target = (texel & 3) == ivec2(_uJitter.xy) ? fresh : max(history, 0.0);
        }
    end
