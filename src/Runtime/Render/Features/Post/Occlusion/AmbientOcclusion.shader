// Screen-space ambient occlusion in the manner of scalable ambient obscurance, with a depth-aware blur.
shader "SrpEngine/Post/AmbientOcclusion"
property vector _ScreenSpaceOcclusionParams     // intensity, radius, size of the targets relative to the camera, samples

common
#include "post.glsl"

#ifdef FRAGMENT
uniform sampler2D _SSAO_Depth;

ivec2 depthTexel(vec2 at) { return ivec2(at * vec2(textureSize(_SSAO_Depth, 0))); }

float depthAt(ivec2 texel) { return texelFetch(_SSAO_Depth, clamp(texel, ivec2(0), textureSize(_SSAO_Depth, 0) - 1), 0).r; }

vec3 positionAt(ivec2 texel) { return viewPositionAt((vec2(texel) + 0.5) * texelSize(_SSAO_Depth), depthAt(texel)); }

vec4 bilateralBlur(vec2 axis)
{
    vec2 stride = axis * texelSize(_MainTex);
    float center = eyeDepth(depthAt(depthTexel(uv)));
    vec2 sum = vec2(0.0);
    for (int i = 0; i < 5; i++)
    {
        vec2 at = uv + stride * GAUSSIAN_OFFSETS[i];
        float gap = abs(eyeDepth(depthAt(depthTexel(at))) - center);
        sum += vec2(tap(_MainTex, at).r, 1.0) * GAUSSIAN_WEIGHTS[i] * saturate(1.0 - gap / (0.1 * abs(center) + 1e-4));
    }
    return vec4(sum.x / sum.y);
}
#endif
end

pass Estimate
    fullscreen
    fragment
        #include "fogopacity.glsl"

        // The step to whichever neighbour lies on the same surface, so that silhouettes don't bend the normal.
        vec3 tangentAt(ivec2 texel, vec3 center, ivec2 axis)
        {
            vec3 ahead = positionAt(texel + axis) - center;
            vec3 behind = center - positionAt(texel - axis);
            ivec2 size = textureSize(_SSAO_Depth, 0);
            bool hasAhead = all(lessThan(texel + axis, size));
            bool hasBehind = all(greaterThanEqual(texel, axis));
            return !hasBehind || (hasAhead && abs(ahead.z) < abs(behind.z)) ? ahead : behind;
        }

        void main()
        {
            const float BIAS = 0.1;
            const float GAIN = 5.0;
            float radius = max(_ScreenSpaceOcclusionParams.y, 1e-3);
            float samples = _ScreenSpaceOcclusionParams.w;
            ivec2 texel = depthTexel(uv);
            vec3 center = positionAt(texel);
            vec3 normal = normalize(cross(tangentAt(texel, center, ivec2(1, 0)), tangentAt(texel, center, ivec2(0, 1))));
            vec2 reach = 0.5 * radius * vec2(projection[0][0], projection[1][1]) / (projection * vec4(center, 1.0)).w;
            float noise = pixelNoise();
            vec2 direction = vec2(cos(noise * 2.0 * PI), sin(noise * 2.0 * PI));
            float sum = 0.0;
            for (float i = 0.0; i < samples; i++)
            {
                vec2 at = clamp(uv + direction * reach * (i + fract(noise * 7.0)) / samples, 0.0, 0.9999);
                vec3 toSample = positionAt(depthTexel(at)) - center;
                float squared = dot(toSample, toSample);
                sum += saturate(dot(toSample, normal) * inversesqrt(squared + 1e-6) - BIAS) * saturate(1.0 - squared / (4.0 * radius * radius));
                direction = GOLDEN_TURN * direction;
            }
            float occlusion = saturate(sum / samples * GAIN * _ScreenSpaceOcclusionParams.x);
            target = vec4(depthAt(texel) < 1.0 ? occlusion * fogTransmittance((inverseView * vec4(center, 1.0)).xyz) : 0.0);
        }
    end

pass BlurHorizontal
    fullscreen
    fragment
        void main() { target = bilateralBlur(vec2(1.0, 0.0)); }
    end

pass BlurVertical
    fullscreen
    fragment
        void main() { target = bilateralBlur(vec2(0.0, 1.0)); }
    end

pass BlurDiagonal
    fullscreen
    fragment
        void main() { target = boxBlur(_MainTex, uv, 0.5 * texelSize(_MainTex)); }
    end

pass Composite
    fullscreen
    blend targetcolor zero
    fragment
        uniform sampler2D _ScreenSpaceOcclusionTexture;
        uniform vec4 _ScreenSpaceOcclusionColor;
        void main() { target = vec4(mix(vec3(1.0), _ScreenSpaceOcclusionColor.rgb, tap(_ScreenSpaceOcclusionTexture, uv).r), 1.0); }
    end
