using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render.Post;

/// <summary>A test of full-screen effects, on a floor with a red box near the camera, striped posts far away and a small bright light.</summary>
public abstract class EffectTest : PipelineTest
{
    protected static readonly Vector3 NearBox = new(-1.2f, -0.5f, -1f);
    protected static readonly Vector3 FarPosts = new(5f, 4f, 15f);
    protected static readonly Vector3 BrightLight = new(0f, 1.5f, 0f);

    protected EffectTest()
    {
        Pipeline.quality.isHDR = true;
        Box(new Vector3(0f, -1.5f, 0f), new Vector3(20f, 1f, 20f), Flat(new Color(0.5f, 0.5f, 0.5f)));
        Box(NearBox, Vector3.One, Flat(new Color(0.8f, 0.2f, 0.2f)));
        Box(BrightLight, new Vector3(0.3f), Flat(new Color(4f, 4f, 4f)));
        var paint = Flat(new Color(0.7f, 0.7f, 0.2f));
        for (var i = -3; i <= 3; i++)
            Box(FarPosts + new Vector3(i * 1.2f, 0f, 0f), new Vector3(0.6f, 6f, 0.1f), paint);
    }

    /// <summary>Draws a frame and reads the screen.</summary>
    protected static ImageData Render()
    {
        Frame.Run();
        return Display.Screen.Read();
    }

    /// <summary>The largest difference of any colour channel between two images.</summary>
    protected static int Difference(ImageData a, ImageData b) =>
        Enumerable.Range(0, a.Rgba.Length).Where(static i => i % 4 != 3).Max(i => Math.Abs(a.Rgba[i] - b.Rgba[i]));

    /// <summary>The largest difference within a few pixels of a point in the world.</summary>
    protected int DifferenceAround(Vector3 point, ImageData a, ImageData b, int reach = 5)
    {
        var center = Camera.WorldToScreen(point);
        var largest = 0;
        for (var y = (int)center.Y - reach; y <= center.Y + reach; y++)
        {
            for (var x = (int)center.X - reach; x <= center.X + reach; x++)
            {
                for (var channel = 0; channel < 3; channel++)
                {
                    var index = (y * a.Width + x) * 4 + channel;
                    largest = Math.Max(largest, Math.Abs(a.Rgba[index] - b.Rgba[index]));
                }
            }
        }
        return largest;
    }

    /// <summary>The screen's colour at a point in the world.</summary>
    protected Color32 ColorAt(Vector3 point)
    {
        var viewport = Camera.WorldToViewport(point);
        return At(Display.Screen, viewport.X, viewport.Y);
    }

    /// <summary>Checks what every effect must stand: steady frames, odd window sizes, and being switched on and off.</summary>
    protected void AssertRobust(Action<bool> setEnabled)
    {
        setEnabled(false);
        var plain = Render();
        var texturesInUse = RenderTexturePool.RentedCount;
        setEnabled(true);
        Render();
        Assert.True(Difference(plain, Render()) > 20);

        foreach (var (width, height) in (ReadOnlySpan<(int, int)>)[(1, 1), (2, 1), (3, 50), (37, 5), (8, 8)])
        {
            TestDisplay.Resize(width, height);
            Frame.Run();
        }
        Assert.Equal(0, AllocatedByFrames());
        for (var i = 0; i < 200; i++)
        {
            setEnabled(i % 2 == 0);
            Frame.Run();
        }

        TestDisplay.Resize(plain.Width, plain.Height);
        Assert.Equal(0, Difference(plain, Render()));
        Assert.Equal(texturesInUse, RenderTexturePool.RentedCount);
    }

    /// <summary>The warnings that an action logs.</summary>
    protected static List<string> Warnings(Action run)
    {
        var warnings = new List<string>();
        Log.Written += Collect;
        run();
        Log.Written -= Collect;
        return warnings;

        void Collect(string message, string trace, LogKind kind)
        {
            if (kind == LogKind.Warning)
                warnings.Add(message);
        }
    }

    protected static Material MaterialOf(string shader) => new(Shader.Find("SrpEngine/" + shader));

    /// <summary>Adds the profile entry without which a feature never runs.</summary>
    protected void Allow(Type feature) => Allow<SrpFeaturesComponent>().typeFeatureFullName = feature.FullName;

    protected T Allow<T>() where T : SrpFeaturesComponent, new()
    {
        var entry = DataAsset.Create<T>();
        Pipeline.srpFeaturesSetting!.components.Add(entry);
        return entry;
    }

    // Frames with many passes are slow on a software rasteriser, so this takes the least of a few.
    private static long AllocatedByFrames()
    {
        var least = long.MaxValue;
        for (var i = 0; i < 6; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Frame.Run();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
