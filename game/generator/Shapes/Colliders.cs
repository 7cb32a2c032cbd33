using System.Text.Json;

namespace Generator;

/// <summary>What stands in the way of walkers, as a prefab of simple shapes. They come from the models' names.</summary>
public sealed class Colliders
{
    /// <summary>Width, height and depth in metres. A tree's is that of its trunk.</summary>
    private static readonly Dictionary<string, Vector3> Sizes = new()
    {
        ["fir"] = new(0.5f, 3f, 0.5f),
        ["maple"] = new(0.5f, 3f, 0.5f),
        ["pine"] = new(0.6f, 3f, 0.6f),
        ["rock"] = new(1.4f, 0.85f, 1.1f),
        ["tall-rock"] = new(1f, 1.8f, 0.9f),
        ["stone-lantern"] = new(0.8f, 2f, 0.8f),
        ["brazier"] = new(0.6f, 1f, 0.6f),
        ["kerbstone"] = new(0.8f, 0.45f, 0.6f),
        ["pagoda"] = new(7.6f, 6f, 7.6f),
        ["cottage"] = new(6.6f, 3f, 4.6f),
        ["hall"] = new(8.6f, 3f, 6.6f),
        ["inn"] = new(6.6f, 6f, 6.6f),
    };

    /// <summary>A camera that follows a figure stays in front of anything else, while these thin out before it.</summary>
    private static readonly string[] ThinOut = ["fir", "maple", "pine", "rock", "stone-lantern", "tall-rock"];

    private readonly List<string> children = [];

    /// <summary>Adds the shape of a model that is placed somewhere, if it has one.</summary>
    public void Add(string template, Vector3 position, float turn, float scale = 1f)
    {
        var name = Path.GetFileNameWithoutExtension(template);
        if (Sizes.TryGetValue(name, out var size))
            AddBox(ThinOut.Contains(name) ? "SmallBuilding" : "BigBuilding", position + new Vector3(0f, size.Y * scale / 2f, 0f), size * scale, turn);
    }

    public void AddBox(string layer, Vector3 center, Vector3 size, float turn = 0f) => children.Add(JsonSerializer.Serialize(new
    {
        layer,
        position = Rounded(center),
        rotation = new[] { 0f, turn, 0f },
        BoxCollider = new { size = Rounded(size) },
    }));

    public void Save(string path) =>
        File.WriteAllText(path, $"// Made by the generator.\n{{\n  \"children\": [\n{string.Concat(children.Select(static child => $"    {child},\n"))}  ],\n}}\n");

    private static float[] Rounded(Vector3 vector) => [MathF.Round(vector.X, 2), MathF.Round(vector.Y, 2), MathF.Round(vector.Z, 2)];
}
