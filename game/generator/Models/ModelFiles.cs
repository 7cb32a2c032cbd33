namespace Generator;

/// <summary>All models of the game, each built, shaded and written to its file.</summary>
public static class ModelFiles
{
    /// <summary>Metres within which parts of a model shade each other.</summary>
    private const float Near = 1.5f;

    /// <summary>Every model with stone in it stands on ground that is at least this high, in its own space.</summary>
    private const float GroundHeight = 0.005f;

    public static void Write(string folder)
    {
        Save(Gate.Build(), 2.5f);
        Save(Walls.Plain("wall", 0f));
        Save(Walls.Plain("old-wall", 1.7f));
        Save(Walls.Moon());
        Save(Walls.Corner());
        Save(Grounds.Court(), 2.5f, Grounds.Surroundings(), cell: 7f);
        Save(Countryside.Land(), 0f);
        Save(Countryside.Woods(), 0f, cell: 50f);
        Save(Grounds.Bed());
        Save(Grounds.Pond());
        Save(Stones.Rock("rock", new Vector3(1.6f, 1.1f, 1.2f), 4));
        Save(Stones.Rock("tall-rock", new Vector3(1.1f, 2.4f, 0.9f), 8));
        Save(Trees.Pine());
        Save(Trees.Maple());
        Save(Trees.Fir(), 0f);
        Save(Undergrowth.Bamboo());
        Save(Undergrowth.Grass());
        Save(Undergrowth.FallenLeaves(), 0f);
        Save(Lanterns.Stone());
        Save(Lanterns.Hanging());
        Save(Lanterns.Post());
        Save(Lanterns.Floating());
        Save(Lanterns.Halo(), 0f);
        Save(Furniture.Bench());
        Save(Furniture.TeaTable());
        Save(Distance.Pagoda(), 4f);
        Save(Distance.Hills(), 0f);

        void Save(Model model, float reach = Near, Model? surroundings = null, float cell = float.PositiveInfinity)
        {
            model.Smooth();
            if (reach > 0f) model.Occlude(reach, surroundings?.Facets);
            model.WithoutBuriedStone(GroundHeight).WithoutHiddenLeaves().Save(folder, cell);
            Console.WriteLine($"{model.Name}: {model.Facets.Count} triangles");
        }
    }
}
