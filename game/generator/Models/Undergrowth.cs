namespace Generator;

/// <summary>Bamboo, grass, and leaves that have fallen.</summary>
public static class Undergrowth
{
    /// <summary>A stand of bamboo, about 5 metres high and 2 wide.</summary>
    public static Model Bamboo()
    {
        var model = new Model("bamboo");
        var random = new Random(5);
        for (var culm = 0; culm < 9; culm++)
        {
            var foot = new Vector3((random.NextSingle() - 0.5f) * 1.7f, -0.05f, (random.NextSingle() - 0.5f) * 1.0f);
            var height = 3.4f + 2f * random.NextSingle();
            var lean = new Vector3(random.NextSingle() - 0.5f, 0f, random.NextSingle() - 0.5f) * 1.5f;
            var joints = 9;
            var path = new List<Vector3>();
            for (var i = 0; i <= joints; i++)
            {
                path.Add(At(i / (float)joints));
            }

            model.Finish = Finish.Wood;
            model.Tint = Paint.Hex(0x8E9A4A).Blend(Paint.Hex(0xB59F52), random.NextSingle());
            var size = 0.028f + 0.014f * random.NextSingle();
            model.Tube(path, 5, t => size * (1f - 0.6f * t));

            model.Finish = Finish.Foliage;
            for (var i = 0; i < 11; i++)
            {
                var at = At(0.42f + 0.58f * (i + random.NextSingle()) / 11f);
                var up = (random.Direction() with { Y = 0f }).Normalized() * 0.8f + new Vector3(0f, 0.35f - 0.5f * random.NextSingle(), 0f);
                up *= 0.9f + 0.35f * random.NextSingle();
                model.Tint = Color.White.Lit(0.7f + 0.3f * random.NextSingle());
                model.Leaf(at, Vector3.Cross(Vector3.UnitY + random.Direction() * 0.6f, up).Normalized() * up.Length(), up, Leaves.Bamboo, (up.Normalized() + Vector3.UnitY * 0.8f).Normalized());
            }

            Vector3 At(float fraction) => foot + new Vector3(0f, height * fraction, 0f) + lean * fraction * fraction;
        }

        return model;
    }

    /// <summary>A tuft of long grass, half a metre high.</summary>
    public static Model Grass()
    {
        var model = new Model("grass") { Finish = Finish.Foliage };
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4f + 0.3f);
            var right = new Vector3(cos, 0f, sin) * 0.62f;
            model.Leaf(new Vector3(-sin, 0f, cos) * 0.05f * (i - 1.5f) + new Vector3(0f, -0.02f, 0f), right, new Vector3(0f, 0.5f, 0f) + new Vector3(-sin, 0f, cos) * 0.08f, Leaves.Grass, Vector3.UnitY);
        }

        return model;
    }

    /// <summary>Maple leaves on the ground, within 3 metres.</summary>
    public static Model FallenLeaves()
    {
        var model = new Model("fallen-leaves") { Finish = Finish.Foliage };
        var random = new Random(21);
        for (var i = 0; i < 30; i++)
        {
            var away = 3f * MathF.Sqrt(random.NextSingle());
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var (turnSin, turnCos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            model.Tint = Color.White.Lit(0.6f + 0.4f * random.NextSingle());

            var size = 0.3f + 0.3f * random.NextSingle();
            model.Leaf(new Vector3(sin * away, 0.012f + 0.0004f * i, cos * away), new Vector3(turnCos, 0f, -turnSin) * size, new Vector3(turnSin, 0f, turnCos) * size, Leaves.Maple, Vector3.UnitY);
        }

        return model;
    }
}
