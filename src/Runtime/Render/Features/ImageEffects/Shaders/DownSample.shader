// Halves an image with a box filter.
shader "Game/PostEffect/DownSample"

common
#include "post.glsl"
end

pass DownSample
    fullscreen
    fragment
        void main() { target = boxBlur(_MainTex, uv, texelSize(_MainTex)); }
    end
