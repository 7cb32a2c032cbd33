// A separable blur of premultiplied fog, whose second half blends it over the frame.
shader "Brennik/VolumeFogBlur"

common
#include "post.glsl"
end

pass Horizontal
    fullscreen
    fragment
        void main() { target = gaussianBlur(_MainTex, uv, vec2(0.5 * texelSize(_MainTex).x, 0.0)); }
    end

pass VerticalOverFrame
    fullscreen
    blend one oneminussourcealpha zero one
    fragment
        void main()
        {
            vec2 reach = vec2(0.0, 0.75 * texelSize(_MainTex).y);
            target = 0.5 * (tap(_MainTex, uv - reach) + tap(_MainTex, uv + reach));
        }
    end
