/*
 * Writes a whole game project from the constructor, so the files are there once the object exists.
 * Textures, models, sounds and scripts are copies of the sample's under numbered names, while
 * materials, prefabs, scenes and texts are composed here. Files refer to each other by bare file
 * name, so counts, numbering and extensions have to agree between the steps. The sample is read by
 * relative paths, so the process must run in the root of the repository.
 */
using System.Text;
using System.Text.Json;

namespace Benchmarks;

/// <summary>
/// The sources of a game with 1,400 files in 50 bundles, a tenth of a large one, made from those of the sample: textures,
/// materials, models, three levels of prefabs, scenes, sounds, texts and scripts.
/// </summary>
internal sealed class GeneratedGame
{
    private const int Textures = 300;
    private const int Materials = 100;
    private const int Models = 100;
    private const int Scenes = 20;
    private const int ObjectsPerScene = 200;
    private const int Sounds = 30;
    private const int Texts = 2000;
    private const int Scripts = 300;

    /// <summary>The prefabs of the first level consist of models, those of the others of five prefabs of the level before.</summary>
    private static readonly int[] PrefabLevels = [300, 150, 50];

    /// <summary>
    /// The fixed seed and the fixed order of the steps give the same references in each run, so
    /// that figures can be compared.
    /// </summary>
    private readonly Random random = new(7);

    public GeneratedGame(string folder)
    {
        Folder = folder;
        string[] kinds = ["textures", "materials", "models", "prefabs", "scenes", "sounds", "texts"];
        WriteData("pack.json", new { bundles = kinds.ToDictionary(kind => kind, kind => $"{kind}/*").Append(new("common", "common")).ToDictionary() });
        foreach (var kind in (string[])["textures", "materials", "shaders"])
        {
            foreach (var source in Sources(kind, "*"))
                Write($"common/{kind}/{Path.GetFileName(source)}", File.ReadAllBytes(source));
        }
        string[] images = [.. Sources("textures", "*.jpg").Take(4), "game/textures/foliage.png", "game/stops/ui/icons/coin.png"];
        Copy(images, Textures, i => $"textures/t{i % 6}/texture{i}");
        Copy([.. Sources("models", "*.glb").Where(static source => !source.EndsWith("/gate.glb", StringComparison.Ordinal))], Models, i => $"models/g{i % 5}/model{i}");
        Copy([.. Sources("sounds", "*.ogg")], Sounds, i => $"sounds/s{i % 3}/sound{i}");
        Copy([.. Sources("lua/lib", "*.lua")], Scripts, i => $"lua/part{i % 4}/script{i}");
        // A multiple of the number of images always names a copy of the first one, a JPEG, so the
        // extension .jpg is right. With six images, materials 7 and 57 both use texture42.jpg, and
        // the highest number, 49 * 6 = 294, is still below Textures.
        for (var i = 0; i < Materials; i++)
            WriteData($"materials/m{i % 2}/material{i}.mat", new { shader = "Brennik/Lit", values = new { _MainTex = $"texture{i % 50 * images.Length}.jpg" } });
        WritePrefabs();
        for (var i = 0; i < Scenes; i++)
            WriteData($"scenes/s{i}/scene{i}.scene", new { objects = Instances(ObjectsPerScene, PrefabLevels[0], prefab => $"prefab{prefab}.prefab") });
        foreach (var language in (string[])["de", "en", "fr", "ja", "ru"])
            WriteTexts(language);
    }

    public string Folder { get; }

    public void Write(string name, byte[] content)
    {
        var path = Path.Join(Folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content);
    }

    /// <summary>
    /// Directory.GetFiles promises no order, so sorting keeps the numbering the same on different
    /// machines.
    /// </summary>
    private static IEnumerable<string> Sources(string folder, string pattern) => Directory.GetFiles($"game/{folder}", pattern).Order(StringComparer.Ordinal);

    private void Copy(string[] sources, int count, Func<int, string> name)
    {
        for (var i = 0; i < count; i++)
            Write(name(i) + Path.GetExtension(sources[i % sources.Length]), File.ReadAllBytes(sources[i % sources.Length]));
    }

    private void WritePrefabs()
    {
        // The number of this level's first prefab, and that of the level before. The levels get 0
        // to 299, 300 to 449 and 450 to 499, so the third draws from 450 - 300 = 150 prefabs
        // starting at 300. References only point to lower levels and can't form a circle.
        var (first, below) = (0, 0);
        foreach (var count in PrefabLevels)
        {
            for (var i = first; i < first + count; i++)
            {
                // Instances builds its array at once, so the lambda reads "below" before it moves
                // on to the next level.
                var children = first == 0 ? Instances(1, Models, static model => $"model{model}.glb") : Instances(5, first - below, prefab => $"prefab{below + prefab}.prefab");
                WriteData($"prefabs/p{i / 50}/prefab{i}.prefab", new { name = $"Prefab {i}", children });
            }
            (first, below) = (first + count, first);
        }
    }

    /// <summary>
    /// Places objects in rows of 20, 3 apart: number 45 stands at (15, 0, 6). A template may be
    /// drawn more than once.
    /// </summary>
    private object[] Instances(int count, int choices, Func<int, string> template) =>
        [.. Enumerable.Range(0, count).Select(i => new { name = $"Object {i}", template = template(random.Next(choices)), position = new[] { i % 20 * 3, 0, i / 20 * 3 } })];

    private void WriteTexts(string language)
    {
        // In a gettext file the entry with the empty msgid is the header, which states the
        // charset.
        var text = new StringBuilder("msgid \"\"\nmsgstr \"Content-Type: text/plain; charset=UTF-8\\n\"\n");
        for (var i = 0; i < Texts; i++)
            text.Append($"\nmsgid \"The sword of hero {i} lies beneath old stones\"\nmsgstr \"{language} {i}: where rivers meet, winter keeps its silver gate\"\n");
        Write($"texts/{language}/{language}.po", Encoding.UTF8.GetBytes(text.ToString()));
    }

    private void WriteData(string name, object content) => Write(name, JsonSerializer.SerializeToUtf8Bytes(content));
}
