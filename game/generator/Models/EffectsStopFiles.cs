namespace Generator;

/// <summary>The mirrors of the effects stop. Each lies in the plane of its origin, which is where a reflection takes it to be.</summary>
public static class EffectsStopFiles
{
    private const float FloorWidth = 2.4f, FloorLength = 8f;

    public static void Write(string folder)
    {
        var water = Grounds.PondWater("pond-water", 0f);
        water.Smooth();
        water.Save(folder);

        var floor = new Model("polished-floor") { Finish = Finish.Granite };
        floor.Sheet(1, 1, (u, v) =>
        {
            var at = new Vector2((u - 0.5f) * FloorWidth, (v - 0.5f) * FloorLength);
            return new Corner(new Vector3(at.X, 0f, at.Y), at);
        });
        floor.Smooth();
        floor.Save(folder);
    }
}
