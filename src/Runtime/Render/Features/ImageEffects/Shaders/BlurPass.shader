// A blur along an offset in texture coordinates.
shader "Game/PostEffect/BlurPass"
property vector _Offsets

common
#include "post.glsl"
end

pass Blur
    fullscreen
    fragment
        void main() { target = wideBlur(_MainTex, uv, _Offsets.xy); }
    end
