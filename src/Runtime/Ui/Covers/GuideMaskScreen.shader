// The tutorial mask as an image effect of a camera.
shader "UI/GuideMaskScreen"
property color _Color = #000000c0
property float _Radius = 2
property float _Center_X = 0.5
property float _Center_Y = 0.5
property float _Center_XR = 0.5
property float _Center_YR = 0.5
property float _Softness = 0.02

common
#include "post.glsl"
end

pass Spotlight
    fullscreen
    fragment
        #include "spotlight.glsl"

        void main()
        {
            target = tap(_MainTex, uv);
            target.rgb = mix(target.rgb, _Color.rgb, _Color.a * outsideSpotlight(uv));
        }
    end
