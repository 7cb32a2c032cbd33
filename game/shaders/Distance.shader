// Distant hills in their vertex colours, without lighting or fog.
shader "Court/Distance"
queue opaque

common
#include "scene.glsl"
end

pass DefaultUnlit
    vertex
        out vec3 tint;
        void main()
        {
            gl_Position = clipPosition();
            tint = color.rgb;
        }
    end
    fragment
        in vec3 tint;
        layout(location = 0) out vec4 target;
        void main() { target = vec4(tint, 1.0); }
    end
