// Rippling water for a WaterReflection: the mirrored scene over the refracted ground, and Snell's window from below.
// Without a mirror image it reflects a gradient from _ShoreColor through the fog's colour to _SkyColor.
// Without a grabbed scene it is blended.
shader "Brennik/ReflectiveWater"
queue transparent -5     // after the skies, and before the effects over it wherever its middle is

property texture _WaterRefelctionTexture = black
property texture _Ripples = bump            // a normal map, tiled over world x and z
property color _MainColor = #12383c90       // alpha hides the ground
property color _ShoreColor = #48505c
property color _SkyColor = #5880c0
property float _Reflectivity = 0.15         // when looked at straight on
property float _RippleHeight = 0.25
property float _Distortion = 0.12           // in image sizes for a slope of 1
property vector _MirrorFade = 10000 20000 0 0   // the mirror image fades out between these distances of the camera from the object

surface color depth
    define UNLIT
    define MODIFY_COLOR
    keywords ENABLE_REFLACT
    cull off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    vertex
        void modifyVertex(inout Vertex v)
        {
            float away = distance(viewPosition().xz, toWorld(vec3(0.0)).xz);
            v.custom = viewProjection * vec4(v.position, 1.0);
            v.uv = v.position.xz * _Ripples_ST.xy;
            v.color = vec4(_MainColor.rgb * dayNightTint(), 1.0 - smoothstep(_MirrorFade.x, _MirrorFade.y, away));
        }
    end
    fragment
        uniform sampler2D _GrabTexture;

        // A texture that was never set is one of the tiny defaults.
        float isSet(sampler2D image) { return textureSize(image, 0).x > 4 ? 1.0 : 0.0; }

        void describeSurface(inout Surface s)
        {
            vec2 slope = texture(_Ripples, s.uv + time.x * vec2(0.013, 0.007)).xy + texture(_Ripples, s.uv.yx * 1.7 - time.x * vec2(0.011, 0.017)).xy - 1.0;
            s.normal = normalize(vec3(slope.x * _RippleHeight, 1.0, slope.y * _RippleHeight));
            s.color = s.vertexColor.rgb;
        }

        void modifyColor(Surface s, inout vec4 color)
        {
            bool isAbove = s.view.y > 0.0;
            float facing = abs(dot(s.normal, s.view));
            vec3 mirrored = mix(fogColor.rgb, _SkyColor.rgb * dayNightTint(), smoothstep(0.1, 0.6, facing));
            mirrored = mix(_ShoreColor.rgb * dayNightTint(), mirrored, smoothstep(0.08, 0.35, facing));
            vec4 behind = vec4(0.0);
        #if defined(ENABLE_REFLACT) && !defined(PASS_BASE_ONLY)
            vec2 at = s.custom.xy / s.custom.w * 0.5 + 0.5;
            vec2 shift = s.normal.xz * _Distortion;
            mirrored = mix(mirrored, textureLod(_WaterRefelctionTexture, at + shift, 0.0).rgb, isSet(_WaterRefelctionTexture) * s.vertexColor.a);
            behind = vec4(textureLod(_GrabTexture, at - shift * (isAbove ? 0.3 : 2.0), 0.0).rgb, isSet(_GrabTexture));
        #endif
            // From below, light beyond the critical angle is reflected back into the water.
            float reflectance = isAbove ? mix(_Reflectivity, 1.0, pow(1.0 - facing, 3.0)) : 0.9 - 0.9 * smoothstep(0.2, 0.6, facing);
            float murk = isAbove ? _MainColor.a : 0.1;
            float transmitted = (1.0 - reflectance) * (1.0 - murk);
            vec3 own = color.rgb * (1.0 - reflectance) * murk + (isAbove ? mirrored : color.rgb * 2.0) * reflectance;
            color.a = 1.0 - transmitted * (1.0 - behind.a);
            color.rgb = (own + behind.rgb * behind.a * transmitted) / max(color.a, 0.001);
        }
    end
