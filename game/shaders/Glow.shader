// Backlit paper, brightest where it faces the camera.
shader "Court/Glow"
queue opaque

property texture _MainTex = white
property color _MainColor = #ffffff
property float _Flicker = 0.06

common
#include "lighting.glsl"
end

pass DefaultUnlit
    vertex
        out vec2 uv;
        out vec3 worldPosition;
        out vec3 worldNormal;
        out float flame;
        void main()
        {
            gl_Position = clipPosition();
            worldPosition = toWorld(position);
            worldNormal = normalToWorld(normal);
            uv = uv0.xy;
            // The object's position gives each flame its own phase.
            vec3 origin = toWorld(vec3(0.0));
            float phase = time.x * 7.0 + dot(origin, vec3(3.1, 5.3, 7.7));
            flame = 1.0 + _Flicker * (sin(phase) + 0.6 * sin(phase * 2.7 + 1.0) + 0.4 * sin(phase * 0.31));
        }
    end
    fragment
        in vec2 uv;
        in vec3 worldPosition;
        in vec3 worldNormal;
        in float flame;
        layout(location = 0) out vec4 target;
        void main()
        {
            float facing = abs(dot(normalize(worldNormal), normalize(viewPosition() - worldPosition)));
            float paper = texture(_MainTex, uv).r * flame * (0.45 + 0.55 * facing);
            // The flame itself is nearly white.
            vec3 light = _MainColor.rgb * (paper * 1.3) + 0.35 * pow(paper, 4.0);
            target = vec4(light, 1.0);
        }
    end
