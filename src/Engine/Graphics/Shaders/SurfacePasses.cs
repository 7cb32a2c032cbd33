namespace Engine;

/// <summary>Expands the surface block of a shader file into the colour, depth and shadow passes that cameras draw.</summary>
internal static class SurfacePasses
{
    private const string DefaultVertexHook = "void modifyVertex(inout Vertex v) { }\n";
    private const string DefaultFragmentHook = "void describeSurface(inout Surface s) { }\n";

    private static readonly (string Name, SurfacePassGroups Group, string[] Defines)[] Passes =
    [
        ("Forward", SurfacePassGroups.Color, ["PASS_COLOR"]),
        ("Forward_Mid", SurfacePassGroups.Color, ["PASS_COLOR", "PASS_MID"]),
        ("Forward_Low", SurfacePassGroups.Color, ["PASS_COLOR", "PASS_LOW"]),
        ("BaseOnly", SurfacePassGroups.Color, ["PASS_COLOR", "PASS_BASE_ONLY"]),
        ("DepthOnly", SurfacePassGroups.Depth, ["PASS_DEPTH"]),
        ("DepthOnly_Mid", SurfacePassGroups.Depth, ["PASS_DEPTH", "PASS_MID"]),
        ("DepthOnly_Low", SurfacePassGroups.Depth, ["PASS_DEPTH", "PASS_LOW"]),
        ("ShadowCaster", SurfacePassGroups.Shadow, ["PASS_SHADOW"]),
    ];

    /// <summary>Reads the words after "surface"; without any, all passes are generated.</summary>
    public static SurfacePassGroups ParseGroups(ReadOnlySpan<string> words)
    {
        var groups = words.IsEmpty ? SurfacePassGroups.All : SurfacePassGroups.None;
        foreach (var word in words)
        {
            groups |= word switch
            {
                "color" => SurfacePassGroups.Color,
                "depth" => SurfacePassGroups.Depth,
                "shadow" => SurfacePassGroups.Shadow,
                _ => throw new FormatException($"a surface has no \"{word}\" passes, only color, depth and shadow"),
            };
        }
        return groups;
    }

    /// <summary>Replaces each surface block in the list with its passes.</summary>
    public static void Expand(List<ShaderPassSource> passes)
    {
        ShaderPassSource[] expanded = [.. passes.SelectMany(static pass => pass.SurfaceGroups == SurfacePassGroups.None ? [pass] : Generate(pass))];
        passes.Clear();
        passes.AddRange(expanded);
    }

    private static IEnumerable<ShaderPassSource> Generate(ShaderPassSource surface)
    {
        var lightingKeywords = ShaderIncludes.Keywords("#include \"lighting.glsl\"");
        var depthState = new PassState { Cull = surface.State.Cull, ColorMask = 0 };
        var isFirst = true;
        foreach (var (name, group, defines) in Passes)
        {
            if ((surface.SurfaceGroups & group) == 0)
                continue;
            var isColor = group == SurfacePassGroups.Color;
            yield return new ShaderPassSource(name)
            {
                State = isColor ? surface.State : depthState,
                Keywords = surface.Keywords,
                Defines = [.. surface.Defines, .. defines],
                IgnoredKeywords = isColor ? [] : lightingKeywords,
                VertexCode = Wrap(surface.VertexCode, DefaultVertexHook),
                FragmentCode = Wrap(surface.FragmentCode, DefaultFragmentHook),
                IsAlternative = !isFirst,
            };
            isFirst = false;
        }
    }

    private static string Wrap(string hook, string defaultHook) =>
        $"#include \"surface.glsl\"\n{(hook.Length > 0 ? hook : defaultHook)}#include \"surfacepass.glsl\"\n";
}
