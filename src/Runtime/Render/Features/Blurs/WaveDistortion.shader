// Ripples an image from its centre.
shader "SrpEngine/WaveDistortion"

property vector _Distortion_Params      // strength, frequency, reach

common
#include "post.glsl"
end

pass Wave
    fullscreen
    fragment
        void main() { target = tap(_MainTex, ripple(uv, _Distortion_Params.x, _Distortion_Params.y, _Distortion_Params.z)); }
    end
