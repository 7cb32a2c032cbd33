using System.Diagnostics;

namespace Packer;

internal sealed class PackCommand : Command
{
    public override string Name => "pack";

    public override string Help => "GAME OUTPUT [--asset-key 1,2,3]   packs the game's folder into OUTPUT/packaged and OUTPUT/download";

    public override int Run(Arguments arguments)
    {
        var start = Stopwatch.GetTimestamp();
        var options = new PackOptions(arguments.Place(0, "game's folder"), arguments.Place(1, "output folder")) { AssetKey = arguments.Text("asset-key") };
        var result = GamePacker.Pack(options);
        foreach (var warning in result.Warnings)
            Console.Error.WriteLine($"warning: {warning}");
        var size = result.Bundles.Sum(bundle => bundle.Size) / 1e6;
        Console.WriteLine($"Packed {result.Bundles.Count} bundles, {size:0.0} MB, {result.Changed} of them anew, in {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s; version {result.Version}.");
        return 0;
    }
}
