// Shows the camera's depth in place of its picture: dark is near.
shader "SrpEngine/ShowDepth"

common
#include "scene.glsl"
#ifdef VERTEX
out vec2 uv;
#else
in vec2 uv;
#endif
end

pass ShowDepth
    cull off
    depthtest off
    depthwrite off
    vertex
        void main()
        {
            gl_Position = vec4(position.xy, 0.0, 1.0);
            uv = position.xy * 0.5 + 0.5;
        }
    end
    fragment
        uniform sampler2D _CameraDepthTexture;
        layout(location = 0) out vec4 target;
        void main()
        {
            vec4 place = inverseProjection * vec4(0.0, 0.0, texture(_CameraDepthTexture, uv).r * 2.0 - 1.0, 1.0);
            // Steps of the same size look the same wherever they are.
            target = vec4(vec3(log2(1.0 - place.z / place.w) / 10.0), 1.0);
        }
    end
