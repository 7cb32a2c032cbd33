// Rising heat haze where the distortion mask is white.
shader "SrpEngine/SceneDistort"

property texture _DistortMask = black
property float _Strength = 0.006    // in image sizes
property float _Frequency = 90

common
#include "post.glsl"
end

pass Forward
    fullscreen
    fragment
        void main()
        {
            vec2 phase = uv * _Frequency;
            vec2 wobble = sin(vec2(phase.y - time.x * 7.0 + sin(phase.x * 0.7), phase.x + phase.y * 0.6 - time.x * 5.0));
            target = tap(_MainTex, uv + wobble * _Strength * tap(_DistortMask, uv).r);
        }
    end
