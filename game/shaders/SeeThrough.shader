// Leaves, wood and bark that thin out between the camera and a point. Their shadow stays.
shader "Court/SeeThrough"
queue cutout

property texture _MainTex = white
property texture _BumpMap = bump
property float _Smoothness = 0.15
property float _Cutoff = 0.4
property float _Sway = 0
property color _Glow = #000000
property vector _Target = 0 0 0 1   // the point, and how far around the line to it the view is free, in metres
property float _Clearness = 0       // how clear the view to the point is
property float _Fade = 0            // how much of the whole object is left out, wherever the point is

surface
    define ENABLE_ALPHA_TEST
    cull off
    keywords ENABLE_NORMAL_MAP
    vertex
        void modifyVertex(inout Vertex v)
        {
            v.position += windSway(v.position, _Sway * clamp(v.position.y * 0.4, 0.0, 1.5));
        }
    end
    fragment
        // From 0 to 1, how much of the surface is left out here.
        float clearness(vec3 position)
        {
            vec3 line = _Target.xyz - viewPosition();
            vec3 offset = position - viewPosition();
            float along = dot(offset, line) / dot(line, line);
            float aside = length(offset - line * along) / _Target.w;
            return max(_Fade, _Clearness * smoothstep(1.0, 0.85, along) * smoothstep(1.0, 0.6, aside));
        }

        void describeSurface(inout Surface s)
        {
            vec4 texel = texture(_MainTex, s.uv);
            float covered = texel.a * (1.0 + 0.3 * textureQueryLod(_MainTex, s.uv).x) - _Cutoff;
        #ifndef PASS_SHADOW
            float threshold = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584))));
            covered = min(covered, threshold - clearness(s.position));
        #endif
            alphaTest(covered, 0.0);
            s.color = texel.rgb * s.vertexColor.rgb;
            s.smoothness = _Smoothness;
            float backlight = max(dot(-s.view, _MainLightDirection.xyz), 0.0);
            vec3 leafLight = _MainLightColor.rgb * (0.04 + 0.2 * backlight * backlight * backlight);
            s.emission = s.color * (_Sway == 0.0 ? _Glow.rgb : leafLight);
        #ifdef ENABLE_NORMAL_MAP
            applyNormalMap(s, texture(_BumpMap, s.uv).xyz, 1.0);
        #endif
        }
    end
