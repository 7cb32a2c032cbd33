// Copies the result of the after-stack effects to the camera's target.
shader "QZ/FinalPass"
property vector _UVTransform = 1 1 0 0

common
#include "post.glsl"
end

pass FinalPass
    fullscreen
    fragment
        void main() { target = tap(_MainTex, uv * _UVTransform.xy + _UVTransform.zw); }
    end
