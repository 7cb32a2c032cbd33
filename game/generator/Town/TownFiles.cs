/*
 * Builds the models, textures, scene and colliders of a town and writes them to one folder. Write
 * smooths and saves each model, paints three robe textures, and then lets a TownScene lay out the
 * town and give its text and colliders. Model names such as "cottage" and "town-ground" return in
 * TownScene as "cottage.glb" and "town-ground.glb", so both places must change together.
 */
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
            Stones.Small("kerbstone", Finish.Granite, new Vector3(1f, 0.6f, 0.7f), seed: 3),
            Townsfolk.Walker("walker", sides: 12),
            Townsfolk.Walker("walker-low", sides: 4),
        ];
        foreach (var model in models)
        {
            model.Smooth();
            model.Save(folder);
            Console.WriteLine($"{model.Name}: {model.Facets.Count} triangles");
        }
        Townsfolk.PaintOutfit(Path.Combine(folder, "indigo-robe.jpg"), cloth: Paint.Hex(0x46618f), trim: Paint.Hex(0x232c4a), hasBeard: true);
        Townsfolk.PaintOutfit(Path.Combine(folder, "russet-robe.jpg"), cloth: Paint.Hex(0x9c4a34), trim: Paint.Hex(0xd9c49a), hasBeard: false);
        Townsfolk.PaintOutfit(Path.Combine(folder, "sage-robe.jpg"), cloth: Paint.Hex(0x7d8a5c), trim: Paint.Hex(0x4a3a2c), hasBeard: false);
        var town = new TownScene();
        // ToText also places the kerbstones, walkers and braziers and adds their colliders, so it
        // has to run before the colliders are saved.
        File.WriteAllText(Path.Combine(folder, "town.scene"), town.ToText());
        town.Colliders.Save(Path.Combine(folder, "town-colliders.prefab"));
    }

    /// <summary>A paved square in a meadow.</summary>
    private static Model Ground()
    {
        const float meadow = 900f;
        var model = new Model("town-ground") { Finish = Finish.Paving };
        // HalfSize is 107, so the paving ends at 110, a little outside the outermost plots.
        var edge = TownScene.HalfSize + 3f;
        model.Sheet(1, 1, (u, v) => At((2f * u - 1f) * edge, (2f * v - 1f) * edge));
        model.Finish = Finish.Meadow;
        // One trapezium, turned by 0, 90, 180 and 270 degrees, frames the paving and leaves a hole
        // for it, so the two don't overlap at the same height.
        for (var side = 0; side < 4; side++)
            model.At(Vector3.Zero, side * 90f, () => model.Begin().Face(At(-edge, edge), At(-meadow, meadow), At(meadow, meadow), At(edge, edge)));
        return model;

        static Corner At(float x, float z) => new(new Vector3(x, 0f, z), new Vector2(x, z));
    }
}
