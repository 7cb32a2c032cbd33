// The specular highlight of the Phong shaders, which declare _Specular and _Shininess.
#ifdef FRAGMENT

vec3 blinnPhongHighlight(Surface s, Light light)
{
    float alignment = max(dot(s.normal, normalize(light.direction + s.view)), 0.0001);
    float facing = max(dot(s.normal, light.direction), 0.0);
    return light.color * (light.attenuation * facing * _Specular * pow(alignment, _Shininess));
}

#endif
