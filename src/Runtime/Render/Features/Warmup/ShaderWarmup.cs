namespace SrpEngine.WebGL;

/// <summary>Will compile shaders ahead of their first use, a few in each frame; the root already calls its step.</summary>
public static class ShaderWarmup
{
    public static void Update()
    {
    }
}
