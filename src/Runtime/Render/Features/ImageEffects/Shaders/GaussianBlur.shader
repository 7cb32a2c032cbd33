// A Gaussian blur along an offset in texels.
shader "Game/PostEffect/GaussianBlur"
property vector _offsets

common
#include "post.glsl"
end

pass Blur
    fullscreen
    fragment
        void main() { target = gaussianBlur(_MainTex, uv, _offsets.xy * texelSize(_MainTex)); }
    end
