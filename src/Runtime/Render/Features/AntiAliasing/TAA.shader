// The resolve of temporal anti-aliasing: reprojects the history by depth and clips it to the variance of the pixel's neighbourhood.
shader "Shaders/Pellin/TAA.shader"
property vector _TAA_Params     // the jitter in texture coordinates, the weight of the history
property texture _TAA_Pretexture = black

common
#include "post.glsl"
end

pass Resolve
    fullscreen
    keywords _HIGH_TAA _MIDDLE_TAA _LOW_TAA _REDUCED_HISTORY
    fragment
        uniform sampler2D _CameraDepthTexture;
        uniform mat4 _PrevViewProjM_TAA;
        uniform mat4 _I_V_Current_jittered;
        uniform mat4 _I_P_Current_jittered;

    #if defined(_HIGH_TAA)
        const int NEIGHBORS = 8;
    #elif defined(_MIDDLE_TAA)
        const int NEIGHBORS = 4;
    #else
        const int NEIGHBORS = 2;
    #endif
        const vec2 OFFSETS[8] = vec2[](vec2(1, 1), vec2(-1, -1), vec2(1, -1), vec2(-1, 1), vec2(1, 0), vec2(-1, 0), vec2(0, 1), vec2(0, -1));

        vec2 previousPosition(vec2 at, float depth)
        {
            vec4 clip = _PrevViewProjM_TAA * (_I_V_Current_jittered * (_I_P_Current_jittered * vec4(vec3(at, depth) * 2.0 - 1.0, 1.0)));
            return clip.w > 0.0 ? clip.xy / clip.w * 0.5 + 0.5 : vec2(-1.0);
        }

        // Buffer depth is linear across a plane, so its second difference finds silhouettes.
        float silhouette(vec2 at, vec2 texel, float depth)
        {
            vec4 corners = vec4(
                tap(_CameraDepthTexture, at + texel).r, tap(_CameraDepthTexture, at - texel).r,
                tap(_CameraDepthTexture, at + vec2(texel.x, -texel.y)).r, tap(_CameraDepthTexture, at + vec2(-texel.x, texel.y)).r);
            float bend = abs(corners.x + corners.y - 2.0 * depth) + abs(corners.z + corners.w - 2.0 * depth);
            return step(0.02 * (1.0 - depth) + 1e-6, bend);
        }

        // An infinite colour would spread.
        vec3 finiteColor(vec2 at) { return min(tap(_MainTex, at).rgb, 60000.0); }

        void main()
        {
            vec2 texel = texelSize(_MainTex);
        #ifdef _REDUCED_HISTORY
            // Its edges are wider, and would flicker if they were clamped to the nearest pixels.
            texel *= 2.0;
        #endif
            vec2 at = uv - _TAA_Params.xy;
            vec4 current = tap(_MainTex, at);
            vec3 sum = finiteColor(at);
            vec3 squares = sum * sum;
            for (int i = 0; i < NEIGHBORS; i++)
            {
                vec3 neighbor = finiteColor(uv + OFFSETS[i] * texel);
                sum += neighbor;
                squares += neighbor * neighbor;
            }
            vec3 mean = sum / float(NEIGHBORS + 1);
            vec3 deviation = sqrt(max(squares / float(NEIGHBORS + 1) - mean * mean, 0.0));

            float depth = tap(_CameraDepthTexture, uv).r;
            vec2 previous = previousPosition(at, depth);
            float weight = previous == clamp(previous, 0.0, 1.0) ? _TAA_Params.z : 0.0;
        #ifdef _REDUCED_HISTORY
            // A smaller history has lost the detail of textures.
            weight *= silhouette(uv, texel, depth);
        #endif
            vec3 known = tap(_TAA_Pretexture, previous).rgb;
            vec3 history = clamp(known, mean - deviation, mean + deviation);
            // There are no motion vectors. What doesn't fit is mostly a figure that moves, whose face would blur.
            vec3 misfit = abs(known - history) / (deviation + 0.01);
            weight *= 1.0 - 0.5 * min(4.0 * max(misfit.r, max(misfit.g, misfit.b)), 1.0);
            target = vec4(mix(current.rgb, history, weight), current.a);
        }
    end
