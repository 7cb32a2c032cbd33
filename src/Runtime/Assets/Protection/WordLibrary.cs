namespace Brennik;

/// <summary>
/// The words that obfuscate file names. Files on players' machines are looked up by them, so neither the words nor their
/// order may ever change.
/// </summary>
public static class WordLibrary
{
    private const int Count = 14302;

    /// <summary>An entry is a pair of these.</summary>
    private static readonly string[] Parts = """
        amber anchor arrow atlas badge beacon blade bloom bone border branch bridge bronze bubble bundle button
        camera candle canvas carbon castle chain channel circle cloud cluster cobalt column copper coral corner
        crystal curve dagger delta desert dragon drift ember engine fabric falcon feather field filter flame forest
        frame garden gate glass golden granite gravel grid harbor hazel helmet hollow icon index island ivory jade
        jungle kernel ladder lantern layer leaf lens level lily linen loop lotus magnet maple marble mask matrix
        meadow mesh mirror module moss motion needle nickel node noise oak ocean olive onyx orbit packet panel
        pattern pearl pebble phase pillar pixel planet plate portal prism pulse quartz quiver radar raven region
        ribbon ridge river rocket root rune
        """.Split([' ', '\n']);

    public static string GetEnWord(int index)
    {
        var entry = (int)(Math.Abs((long)index) % Count);
        return $"{Parts[entry / Parts.Length]}_{Parts[entry % Parts.Length]}";
    }
}
