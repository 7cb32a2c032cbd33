// A blur along an offset, of an image that sways as if under water.
shader "Game/PostEffect/WavePass"
property vector _Offsets
property vector _WaveStrength

common
#include "post.glsl"
end

pass Wave
    fullscreen
    fragment
        void main() { target = wideBlur(_MainTex, uv + 0.5 * _WaveStrength.xy * sin(uv.yx * 14.0 + time.x * 3.0), _Offsets.xy); }
    end
