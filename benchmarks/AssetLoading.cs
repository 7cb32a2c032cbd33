/*
 * Packs generated images and one large binary file into a single bundle, then times two ways of
 * reading it in alternation: Inflate only decompresses the zip entries, while the other loads the
 * assets through Bundle. The report divides the median of the first by that of the second, so the
 * figure depends less on the speed of the machine, and 0.5 means that loading may take twice as
 * long as inflating.
 */
using System.Diagnostics;
using System.IO.Compression;
using Packer;

namespace Benchmarks;

/// <summary>What it costs to load the assets of a bundle, against reading and inflating the same file and nothing more.</summary>
internal sealed class AssetLoading : Benchmark
{
    private const int Textures = 24;
    private const int Size = 512;
    private const int Rounds = 15;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        using var folder = new TemporaryFolder();
        var path = Pack(folder.Path);
        var inflating = new double[Rounds];
        var loading = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            inflating[round] = Measure(() => Inflate(path));
            loading[round] = Measure(() =>
            {
                var bundle = Bundle.Open(path)!;
                // ToArray requests all assets before the first result is read. A lazy sequence
                // would request them one at a time.
                var loads = bundle.AssetNames.Select(name => bundle.LoadAsync(name, typeof(EngineObject))).ToArray();
                foreach (var load in loads)
                    _ = load.Asset.OrNull() ?? throw new InvalidDataException("An asset could not be loaded.");
            });
            // Stays outside the timing, and closes the bundle so that the next round opens it
            // anew.
            Bundle.CloseAll(destroyObjects: true);
            Frame.Run();
        }
        // Once the times are sorted, index 15 / 2 = 7 holds the median.
        Array.Sort(inflating);
        Array.Sort(loading);
        Report.AtLeast("asset load, against reading and inflating the same bytes", inflating[Rounds / 2] / loading[Rounds / 2], "times", 0.5);
    }

    private static string Pack(string folder)
    {
        var game = Directory.CreateDirectory(Path.Join(folder, "game")).FullName;
        File.WriteAllText(Path.Join(game, PackSettings.FileName), """{ "bundles": { "": "all" } }""");
        var random = new Random(1);
        for (var texture = 0; texture < Textures; texture++)
        {
            var texels = new byte[Size * Size * 4];
            // Gives a diagonal gradient with noise of 0 to 7 and full alpha. The sum can reach 127
            // + 127 + 7 = 261, which the cast to byte wraps to 5.
            for (var i = 0; i < texels.Length; i++)
                texels[i] = i % 4 == 3 ? (byte)255 : (byte)(i / 4 % Size / 4 + i / 4 / Size / 4 + random.Next(8));
            File.WriteAllBytes(Path.Join(game, $"{texture}.png"), ImageFile.EncodePng(new ImageData(Size, Size, texels)));
        }
        var heights = new float[1025 * 1025];
        for (var i = 0; i < heights.Length; i++)
            heights[i] = MathF.Sin(i * 0.001f);
        File.WriteAllBytes(Path.Join(game, "heights.bytes"), [.. System.Runtime.InteropServices.MemoryMarshal.AsBytes<float>(heights)]);
        var result = GamePacker.Pack(new PackOptions(game, Path.Join(folder, "out")));
        return Path.Join(folder, "out/download", result.Bundles[0].Name);
    }

    private static void Inflate(string path)
    {
        using var archive = ZipFile.OpenRead(path);
        foreach (var entry in archive.Entries)
        {
            using var stream = entry.Open();
            stream.ReadExactly(new byte[entry.Length]);
        }
    }

    private static double Measure(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
