// Debug lines in their vertex colours, in front of everything.
shader "Brennik/Gizmos"
queue overlay

common
#include "scene.glsl"
end

pass DefaultUnlit
    depthtest off
    depthwrite off
    vertex
        out vec4 tint;
        void main()
        {
            gl_Position = clipPosition();
            tint = color;
        }
    end
    fragment
        in vec4 tint;
        layout(location = 0) out vec4 target;
        void main() { target = tint; }
    end
