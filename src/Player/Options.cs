/*
 * Turns the command line into an Options object whose properties can't be set from outside. Parse
 * walks through the arguments once, with Value fetching what follows an option and Number, Script
 * and Size converting it. Each of these throws an ArgumentException with a message fit for the
 * user, so a caller gets either a complete object or the reason.
 */
using System.Globalization;

namespace Player;

/// <summary>The command-line options.</summary>
internal sealed class Options
{
    /// <summary>The text is a file, so that ./play can show it without a build.</summary>
    public static string Help
    {
        get
        {
            using var text = new StreamReader(typeof(Options).Assembly.GetManifestResourceStream("options.txt")!);
            return text.ReadToEnd().TrimEnd();
        }
    }

    /// <summary>The folder below which each game keeps its files, unless <see cref="Data"/> names another.</summary>
    public static string DefaultDataRoot =>
        Path.Join(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "brennik");

    public string Package { get; private set; } = Path.Combine(AppContext.BaseDirectory, "package");

    public string? Data { get; private set; }

    public string? Server { get; private set; }

    public int Width { get; private set; } = 1334;

    public int Height { get; private set; } = 768;

    public bool IsOffscreen { get; private set; }

    /// <summary>
    /// The default stands for a run without an end; HasPlayer compares against the same number.
    /// </summary>
    public int Frames { get; private set; } = int.MaxValue;

    public string? Screenshot { get; private set; }

    public string? Shaders { get; private set; }

    public int? Seed { get; private set; }

    /// <summary>Lines of Lua with the frame in which each is to run.</summary>
    public List<(int Frame, string Script)> Scripts { get; } = [];

    public bool IsDeveloper { get; private set; }

    public string? Sources { get; private set; }

    public bool IsWatching { get; private set; }

    public bool WantsHelp { get; private set; }

    /// <summary>Whether a person sees the window and can close a message. Runs that have an end or a script are mostly automatic.</summary>
    public bool HasPlayer => !IsOffscreen && Frames == int.MaxValue && Scripts.Count == 0;

    /// <summary>Reads the arguments; throws an <see cref="ArgumentException"/> that says which one is wrong.</summary>
    public static Options Parse(IReadOnlyList<string> arguments)
    {
        var options = new Options();
        // Options may come in any order. A repeated one overrides its earlier value, except --run,
        // which adds another script each time.
        for (var i = 0; i < arguments.Count; i++)
        {
            switch (arguments[i])
            {
                case "--package": options.Package = Value(); break;
                case "--data": options.Data = Value(); break;
                case "--server": options.Server = Value(); break;
                case "--size": (options.Width, options.Height) = Size(Value()); break;
                case "--offscreen": options.IsOffscreen = true; break;
                case "--frames": options.Frames = Number(Value()); break;
                case "--screenshot": options.Screenshot = Value(); break;
                case "--run": options.Scripts.Add(Script(Value())); break;
                case "--shaders": options.Shaders = Value(); break;
                case "--seed": options.Seed = Number(Value()); break;
                case "--developer": options.IsDeveloper = true; break;
                // Made absolute here, so a later change of the working directory doesn't affect
                // it.
                case "--sources": options.Sources = Path.GetFullPath(Value()); break;
                case "--watch": options.IsWatching = true; break;
                // Parsing goes on after this, so a wrong option behind --help still throws.
                case "--help" or "-h": options.WantsHelp = true; break;
                default: throw new ArgumentException($"Unknown option {arguments[i]}.");
            }

            // Moves the loop's own index, so the value isn't read as an option next: for "--seed
            // 7" i goes from 0 to 1, and the loop continues at 2. The value is taken whatever it
            // looks like; "--data --watch" sets Data to "--watch". At the end of the list, i - 1
            // is the option that lacks its value.
            string Value() => ++i < arguments.Count ? arguments[i] : throw new ArgumentException($"{arguments[i - 1]} needs a value.");
        }
        return options;
    }

    /// <summary>
    /// NumberStyles.None admits digits only, so "-1", " 5" and "1,000" are refused, as is a number
    /// too large for an int. Results are therefore never negative.
    /// </summary>
    private static int Number(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new ArgumentException($"\"{text}\" is not a number.");

    private static (int, string) Script(string text)
    {
        // Only the first colon separates, so the Lua code may contain more: "100:a:b()" runs
        // "a:b()" in frame 100. Requiring a position above 0 rejects both a missing colon (-1) and
        // a missing frame (0).
        var colon = text.IndexOf(':');
        return colon > 0 ? (Number(text[..colon]), text[(colon + 1)..]) : throw new ArgumentException($"\"{text}\" doesn't say when to run; write it like 100:print_log(1).");
    }

    private static (int, int) Size(string text)
    {
        const int largest = 16384;
        var parts = text.Split('x');
        if (parts.Length != 2)
            throw new ArgumentException($"\"{text}\" is not a size; write it like 1334x768.");
        // Numbers out of range are adjusted, not refused: "0x20000" becomes 1 by 16384.
        return (Math.Clamp(Number(parts[0]), 1, largest), Math.Clamp(Number(parts[1]), 1, largest));
    }
}
