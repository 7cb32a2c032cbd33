namespace Generator;

/// <summary>The models and the scene of the town stop.</summary>
public static class TownFiles
{
    public static readonly Finish Paper = new("town-window");

    public static void Write(string folder)
    {
        Model[] models =
        [
            Houses.House("cottage", 3, 2, 1),
            Houses.House("hall", 4, 3, 1),
            Houses.House("inn", 3, 3, 2),
            Houses.Yard(TownScene.YardSize, height: 4.6f),
            Ground(),
            Kerbstone(),
            Walker("walker", sides: 20),
            Walker("walker-low", sides: 5),
        ];
        foreach (var model in models)
        {
            model.Smooth();
            model.Save(folder);
            Console.WriteLine($"{model.Name}: {model.Facets.Count} triangles");
        }
        var town = new TownScene();
        File.WriteAllText(Path.Combine(folder, "town.scene"), town.ToText());
        town.Colliders.Save(Path.Combine(folder, "town-colliders.prefab"));
    }

    private static Model Kerbstone()
    {
        var model = new Model("kerbstone") { Crease = 32f };
        Stones.Add(model, Vector3.Zero, new Vector3(1f, 0.6f, 0.7f), seed: 3, around: 6, up: 4);
        return model;
    }

    /// <summary>A paved square in a meadow.</summary>
    private static Model Ground()
    {
        const float meadow = 900f;
        var model = new Model("town-ground") { Finish = Finish.Paving };
        var edge = TownScene.HalfSize + 3f;
        model.Sheet(1, 1, (u, v) => At((2f * u - 1f) * edge, (2f * v - 1f) * edge));
        model.Finish = Finish.Moss;
        for (var side = 0; side < 4; side++)
            model.At(Vector3.Zero, side * 90f, () => model.Begin().Face(At(-edge, edge), At(-meadow, meadow), At(meadow, meadow), At(edge, edge)));
        return model;

        static Corner At(float x, float z) => new(new Vector3(x, 0f, z), new Vector2(x, z));
    }

    /// <summary>A figure in a long robe and a straw hat.</summary>
    private static Model Walker(string name, int sides)
    {
        var model = new Model(name) { Finish = new Finish("town-cloth"), Tint = new Color(0.3f, 0.42f, 0.62f), Crease = 80f };
        model.Turned(sides, (0.32f, 0.03f), (0.25f, 0.6f), (0.18f, 1.02f), (0.25f, 1.33f), (0.06f, 1.46f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            model.Tube([new(side * 0.2f, 1.36f, 0f), new(side * 0.29f, 1.08f, 0.06f), new(side * 0.04f, 1.05f, 0.25f)], sides, along => 0.07f + 0.04f * along);
        model.Tint = new Color(0.9f, 0.7f, 0.56f);
        model.Turned(sides, (0.05f, 1.44f), (0.11f, 1.55f), (0.1f, 1.67f));
        model.Tint = new Color(0.85f, 0.72f, 0.42f);
        model.Turned(sides, (0f, 1.68f), (0.36f, 1.62f), (0f, 1.82f));
        return model;
    }
}
