using System.Diagnostics.CodeAnalysis;

namespace SrpEngine;

/// <summary>Tells an effect whether its shader can be drawn with, and warns once when it can't.</summary>
internal sealed class ShaderCheck(string effect)
{
    private bool hasWarned;

    public static bool IsUsable([NotNullWhen(true)] Shader? shader) => shader != null && shader.IsSupported;

    public bool Passes([NotNullWhen(true)] Shader? shader) => Require(IsUsable(shader), "shader");

    public bool Passes([NotNullWhen(true)] Material? material) => material == null ? Require(false, "material") : Passes(material.Shader);

    /// <summary>The same check for anything else that the effect can't do without.</summary>
    public bool Has([NotNullWhen(true)] EngineObject? asset, string what) => Require(asset != null, what);

    /// <summary>The pipeline's shared material of the shader, if it is usable.</summary>
    public bool TryGetMaterial(PipelineContext context, Shader? shader, [NotNullWhen(true)] out Material? material)
    {
        material = Passes(shader) ? context.TryGetSharedMaterial(shader) : null;
        return material != null;
    }

    private bool Require(bool isUsable, string what)
    {
        if (!isUsable && !hasWarned)
            Log.Warning($"The {what} of the {effect} effect is missing or broken, so the effect is skipped.");
        hasWarned = !isUsable;
        return isUsable;
    }
}
