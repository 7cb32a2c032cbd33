// Ripples the image. The strength stays below 1 here, so it is doubled to reach as far as the pipeline's wave.
shader "QZ/Wave"
property float _WaveStrength = 0
property float _TotalFactor = 20
property float _WaveWith = 0.25

common
#include "post.glsl"
end

pass Wave
    fullscreen
    fragment
        void main() { target = tap(_MainTex, ripple(uv, 2.0 * _WaveStrength, _TotalFactor, _WaveWith)); }
    end
