// Fades the finished frame: _Process 1 shows it, 0 is black.
shader "Brennik/ScreenFade"
property texture _MainTex = black
property float _Process = 1

common
#include "fullscreen.glsl"
end

pass Fade
    fullscreen
    fragment
        layout(location = 0) out vec4 target;
        void main()
        {
            // The frame is in linear light; the gamma makes the fade look even.
            vec4 frame = texture(_MainTex, uv);
            target = vec4(frame.rgb * pow(clamp(_Process, 0.0, 1.0), 2.2), frame.a);
        }
    end
