// One direction of a separable Gaussian blur with seven taps.
shader "SrpEngine/Blur"
property texture _MainTex = black

common
#include "fullscreen.glsl"
end

pass Blur
    fullscreen
    fragment
        uniform vec4 _Offsets;      // xy: the distance between taps, in texture coordinates
        layout(location = 0) out vec4 target;

        vec3 pair(float taps) { return texture(_MainTex, uv + _Offsets.xy * taps).rgb + texture(_MainTex, uv - _Offsets.xy * taps).rgb; }

        // The alpha is 1, since the result is shown as an opaque image.
        void main() { target = vec4(texture(_MainTex, uv).rgb * 0.26 + pair(1.0) * 0.21 + pair(2.0) * 0.11 + pair(3.0) * 0.05, 1.0); }
    end
