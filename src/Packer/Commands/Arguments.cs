using System.Globalization;

namespace Packer;

/// <summary>A command's arguments: positional ones, and options such as "--port 8080".</summary>
internal sealed class Arguments
{
    private readonly List<string> positionals = [];
    private readonly Dictionary<string, string> options = [];

    public Arguments(ReadOnlySpan<string> words)
    {
        for (var i = 0; i < words.Length; i++)
        {
            if (!words[i].StartsWith("--", StringComparison.Ordinal))
                positionals.Add(words[i]);
            else if (i + 1 < words.Length)
                options[words[i][2..]] = words[++i];
            else
                throw new PackException($"{words[i]} needs a value");
        }
    }

    public string Positional(int index, string what) =>
        index < positionals.Count ? positionals[index] : throw new PackException($"The {what} is missing");

    public string Text(string option, string fallback = "") => options.GetValueOrDefault(option, fallback);

    public int Number(string option)
    {
        if (!options.TryGetValue(option, out var text))
            return 0;
        return int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new PackException($"--{option} has to be a number");
    }
}
