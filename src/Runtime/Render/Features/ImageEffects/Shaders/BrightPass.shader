// Keeps what each channel has above its threshold, stretched back to the full range.
shader "Game/PostEffect/BrightPass"
property vector _Threshhold = 0.5 0.5 0.5 0.5

common
#include "post.glsl"
end

pass BrightPass
    fullscreen
    fragment
        void main() { target = vec4(max(tap(_MainTex, uv).rgb - _Threshhold.rgb, 0.0) / max(1.0 - _Threshhold.rgb, 0.01), 1.0); }
    end
