using System.Diagnostics.CodeAnalysis;

namespace SrpEngine;

/// <summary>Tells an effect whether its shader can be drawn with, and warns once when it can't.</summary>
internal sealed class ShaderCheck(string effect)
{
    private bool hasWarned;

    public static bool IsUsable([NotNullWhen(true)] Shader? shader) => shader != null && shader.IsSupported;

    public bool Passes([NotNullWhen(true)] Shader? shader)
    {
        var isUsable = IsUsable(shader);
        if (!isUsable && !hasWarned)
            Log.Warning($"The shader of the {effect} effect is missing or broken, so the effect is skipped.");
        hasWarned = !isUsable;
        return isUsable;
    }

    /// <summary>The pipeline's shared material of the shader, if it is usable.</summary>
    public bool TryGetMaterial(PipelineContext context, Shader? shader, [NotNullWhen(true)] out Material? material)
    {
        material = Passes(shader) ? context.TryGetSharedMaterial(shader) : null;
        return material != null;
    }
}
