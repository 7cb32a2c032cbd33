using System.Diagnostics;

namespace Packer;

internal sealed class PackCommand : Command
{
    public override string Name => "pack";

    public override string Help => "GAME OUTPUT [--sign KEY.pem] [--asset-key 1,2,3]   packs the game's folder into OUTPUT/packaged and OUTPUT/download";

    public override int Run(Arguments arguments)
    {
        var start = Stopwatch.GetTimestamp();
        var options = new PackOptions(arguments.Positional(0, "game's folder"), arguments.Positional(1, "output folder"))
        {
            AssetKey = arguments.Text("asset-key"),
            SigningKey = arguments.Text("sign"),
        };
        var result = GamePacker.Pack(options);
        foreach (var warning in result.Warnings)
            Console.Error.WriteLine($"warning: {warning}");
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Console.WriteLine($"Packed the game in {seconds:0.0} s; bundles rebuilt: {result.Changed}, version {result.Version}.");
        return 0;
    }
}
