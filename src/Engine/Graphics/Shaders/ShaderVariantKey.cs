namespace Engine;

/// <summary>Names a shader variant in a form that outlives the program: an entry of a <see cref="ShaderVariantList"/>.</summary>
/// <param name="Shader">The shader's name.</param>
/// <param name="Pass">The index among all passes of its file.</param>
/// <param name="Keywords">The keywords that are on.</param>
/// <param name="Properties">The properties that vary per instance.</param>
internal sealed record ShaderVariantKey(string Shader, int Pass, string[] Keywords, string[] Properties)
{
    private const string Separator = " | ";

    /// <summary>Reads an entry; null if it is none.</summary>
    public static ShaderVariantKey? Parse(string text) =>
        text.Split(Separator) is [var shader, var number, var keywords, var properties] && int.TryParse(number, out var pass)
            ? new ShaderVariantKey(shader, pass, Words(keywords), Words(properties))
            : null;

    public static ShaderVariantKey Of(ShaderFile file, ShaderPassSource pass, string[] keywords, InstancedLayout layout) => new(
        file.Name,
        file.Passes.TakeWhile(other => other != pass).Count(),
        keywords,
        [.. Enumerable.Range(0, layout.Count).Select(i => Engine.Shader.NameOf(layout[i]))]);

    public override string ToString() => string.Join(Separator, Shader, Pass, string.Join(' ', Keywords), string.Join(' ', Properties));

    /// <summary>The code of the variant; null if the shader has changed so much that there is none.</summary>
    public ProgramSource? Find(ShaderFile file)
    {
        if (file.Passes.ElementAtOrDefault(Pass) is not { } pass)
            return null;
        // In the order in which the pass declares them, or the code would differ.
        var on = ShaderPass.KeywordsOf(file, pass).Where(Keywords.Contains);
        return new ProgramSource(file, pass, [.. on, .. pass.Defines], InstancedLayout.Of(Array.ConvertAll(Properties, Engine.Shader.Id)));
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
