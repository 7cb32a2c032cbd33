// The fallback for shaders that are missing or fail to compile.
shader "Brennik/Error"
queue opaque

common
#include "scene.glsl"
end

pass Forward
    cull off
    vertex
        void main() { gl_Position = clipPosition(); }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main() { target = vec4(1.0, 0.0, 0.85, 1.0); }
    end
