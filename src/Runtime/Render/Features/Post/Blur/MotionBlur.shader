// A zoom blur that leaves the centre sharp; both camera paths use it.
shader "SrpEngine/Post/MotionBlur"
property float _fSampleDist = 0
property float _fSampleStrength = 0

common
#include "post.glsl"
end

pass MotionBlur
    fullscreen
    fragment
        void main() { target = zoomBlur(_MainTex, uv, _fSampleDist, _fSampleStrength); }
    end
