// What the scenery shaders share: the tint of a scene fade.
#include "surface.glsl"
#pragma keywords ENABLE_MAIN_COLOR ENABLE_TINT_COLOR ENABLE_NORMAL_MAP

#ifdef VERTEX

// A scene fade switches both keywords on and gives both colours its value, which must count only once.
vec4 mapTint()
{
#if defined(ENABLE_TINT_COLOR) && !defined(ENABLE_MAIN_COLOR)
    return _TintColor;
#elif defined(ENABLE_MAIN_COLOR)
    return _MainColor;
#else
    return vec4(1.0);
#endif
}

#endif
