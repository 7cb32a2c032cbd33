// UI graphics with any combination of blur, overlay texture, inner bevel and greyscale.
shader "UI/Effect"
queue transparent
property texture _MainTex = white
property color _Color = #ffffff
property float _BlurDistance = 0
property texture _OverlayTex = white
property int _OverlayColorMode = 0
property float _OverlaySpeed = 0
property color _HighlightColor = #ffffff
property int _HighlightColorMode = 0
property color _ShadowColor = #000000
property int _ShadowColorMode = 0
property vector _HighlightOffset = 0 0 0 0
property float _GrayLerp = 1

common
#include "ui.glsl"
#include "uieffect.glsl"
end

pass DefaultUnlit
    include "ui.directives"
    include "uiblend.directives"
    keywords UIEFFECT_BLUR UIEFFECT_OVERLAY UIEFFECT_OVERLAY_ANIMATION UIEFFECT_INNER_BEVEL UIEFFECT_GRAYSCALE UIEFFECT_GRAYSCALE_LERP
    vertex
        out vec2 overlayUv;
        out vec2 bevelOffset;

        void main()
        {
            uiVertex(_Color);
            overlayUv = uv1.xy;
            // The tangent holds the quad's two edge directions in UV space.
            bevelOffset = tangent.xy * _HighlightOffset.x + tangent.zw * _HighlightOffset.y;
        }
    end
    fragment
        in vec2 overlayUv;
        in vec2 bevelOffset;
        layout(location = 0) out vec4 target;

        vec4 sampleMain()
        {
        #ifdef UIEFFECT_BLUR
            // A Gaussian-weighted golden-angle spiral. Colours are weighted by alpha, so transparent texels don't darken edges.
            const int taps = 24;
            vec2 radius = _BlurDistance / vec2(textureSize(_MainTex, 0));
            vec4 sum = vec4(0.0);
            float total = 0.0;
            for (int i = 0; i < taps; i++)
            {
                float area = (float(i) + 0.5) / float(taps);
                float angle = float(i) * 2.3999632;
                float weight = exp(-2.0 * area);
                vec4 texel = texture(_MainTex, uv + vec2(cos(angle), sin(angle)) * sqrt(area) * radius);
                sum += vec4(texel.rgb * mix(texel.a, 1.0, uiPremultiplied()), texel.a) * weight;
                total += weight;
            }
            sum /= total;
            sum.rgb /= mix(max(sum.a, 1e-5), 1.0, uiPremultiplied());
            return uiTexel(sum);
        #else
            return uiTexel(texture(_MainTex, uv));
        #endif
        }

        void main()
        {
            target = correctGlyphGamma(sampleMain()) * tint;
            // The layers that mesh effects put behind a graphic have no overlay coordinates, and get neither overlay nor bevel.
            vec3 plain = target.rgb;
            bool isLayer = overlayUv == vec2(0.0);

        #if defined(UIEFFECT_OVERLAY_ANIMATION)
            vec2 scrolled = vec2(fract(overlayUv.x - time.w * _OverlaySpeed), overlayUv.y);
            target.rgb = mixLayer(target.rgb, textureGrad(_OverlayTex, scrolled, dFdx(overlayUv), dFdy(overlayUv)), _OverlayColorMode);
        #elif defined(UIEFFECT_OVERLAY)
            target.rgb = mixLayer(target.rgb, texture(_OverlayTex, overlayUv), _OverlayColorMode);
        #endif

        #ifdef UIEFFECT_INNER_BEVEL
            target.rgb = addInnerBevel(target.rgb, texture(_MainTex, uv - bevelOffset).a - texture(_MainTex, uv + bevelOffset).a);
        #endif

            target.rgb = addGrayscale(isLayer ? plain : target.rgb);
            target = uiMasked(target, 1.0);
        }
    end
