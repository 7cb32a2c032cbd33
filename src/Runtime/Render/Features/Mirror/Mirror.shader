// A lit surface that shows the texture of a PlanarReflection, more of it at grazing angles.
shader "Brennik/Mirror"
property texture _MainTex = white
property color _MainColor = #202428
property texture _ReflectionTex = black
property float _Reflectivity = 0.6      // when looked at straight on

surface
    define MODIFY_COLOR
    vertex
        void modifyVertex(inout Vertex v) { v.custom = viewProjection * vec4(v.position, 1.0); }
    end
    fragment
        void describeSurface(inout Surface s) { s.color = texture(_MainTex, s.uv).rgb * _MainColor.rgb; }

        void modifyColor(Surface s, inout vec4 color)
        {
            float fresnel = mix(_Reflectivity, 1.0, pow(1.0 - clamp(dot(s.normal, s.view), 0.0, 1.0), 5.0));
            color.rgb = mix(color.rgb, textureLod(_ReflectionTex, s.custom.xy / s.custom.w * 0.5 + 0.5, 0.0).rgb, fresnel);
        }
    end
