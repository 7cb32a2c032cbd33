// The tutorial mask as the material of a full-screen image, whose colour is what dims the screen.
shader "UI/GuideMask"
queue transparent
property float _Radius = 2
property float _Center_X = 0.5
property float _Center_Y = 0.5
property float _Center_XR = 0.5
property float _Center_YR = 0.5
property float _Softness = 0.02
property texture _MainTex = white
property color _Color = #ffffff

common
#include "ui.glsl"
end

pass DefaultUnlit
    include "ui.directives"
    include "uiblend.directives"
    vertex
        void main() { uiVertex(_Color); }
    end
    fragment
        #include "spotlight.glsl"
        layout(location = 0) out vec4 target;

        void main() { target = uiMasked(uiTexel(texture(_MainTex, uv)) * tint, outsideSpotlight(uv)); }
    end
