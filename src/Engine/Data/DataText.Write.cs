using System.Globalization;
using System.Numerics;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine;

// From the binary form back to text that a person likes to read: what fits into a line stands in one.
internal sealed partial class DataText
{
    private const int LongestLine = 110;

    /// <summary>Lists of more numbers are written in base 64.</summary>
    private const int MostNumbers = 64;

    /// <summary>JSON has no way to write what isn't finite. A single field falls back to its default, a list is written in base 64.</summary>
    private const string NoNumber = "null";

    public static string Write(byte[] data) => Write(new DataReader(data), "\n") + "\n";

    /// <param name="reader">Stands at the value, and behind it afterwards.</param>
    /// <param name="newLine">A line break and the present indentation.</param>
    private static string Write(DataReader reader, string newLine)
    {
        switch (reader.Tag)
        {
            case DataTag.None:
                reader.Skip();
                return "null";
            case DataTag.True or DataTag.False:
                return reader.Bool() == true ? "true" : "false";
            case DataTag.Integer:
                return reader.Integer()!.Value.ToString(CultureInfo.InvariantCulture);
            case DataTag.Text:
                return Quoted(reader.Text()!);
            case DataTag.Numbers:
                return WriteNumbers(reader);
            case DataTag.List:
                var items = new string[reader.EnterList()];
                for (var i = 0; i < items.Length; i++)
                    items[i] = Write(reader, newLine + "  ");
                return Join("[", items, "]", newLine);
            case DataTag.Record:
                var members = new List<string>();
                for (var end = reader.EnterRecord(); reader.Position < end;)
                    members.Add($"{Quoted(reader.Name())}: {Write(reader, newLine + "  ")}");
                return members.Count == 0 ? "{}" : Join("{ ", members, " }", newLine);
            default:
                return Number(reader.Double()!.Value);
        }
    }

    private static string WriteNumbers(DataReader reader)
    {
        var start = reader.Position;
        var count = reader.NumberCount()!.Value;
        var bytes = reader.RawNumbers(out var type);
        var end = reader.Position;
        reader.Position = start;
        string[] texts = [];
        // A 64-bit float doesn't hold all digits of a 64-bit integer.
        if (count <= MostNumbers && type == NumberType.Int64)
            texts = [.. Read<long>().Select(number => number.ToString(CultureInfo.InvariantCulture))];
        else if (count <= MostNumbers)
            texts = [.. Read<double>().Select(Number)];
        reader.Position = end;
        return count > 0 && (texts.Length == 0 || texts.Contains(NoNumber))
            ? $"\"{NumberTypes.Names[(int)type]}:{Convert.ToBase64String(bytes)}\""
            : $"[{string.Join(", ", texts)}]";

        T[] Read<T>() where T : unmanaged, INumberBase<T>
        {
            var numbers = new T[count];
            reader.Numbers<T>(numbers);
            return numbers;
        }
    }

    private static string Number(double value) => double.IsFinite(value) ? value.ToString("R", CultureInfo.InvariantCulture) : NoNumber;

    private static string Quoted(string text) => $"\"{JsonEncodedText.Encode(text, JavaScriptEncoder.UnsafeRelaxedJsonEscaping)}\"";

    private static string Join(string open, IReadOnlyList<string> parts, string close, string newLine)
    {
        var length = newLine.Length + parts.Sum(part => part.Length + 2);
        return length <= LongestLine && !parts.Any(part => part.Contains('\n'))
            ? $"{open}{string.Join(", ", parts)}{close}"
            : $"{open.Trim()}{newLine}  {string.Join($",{newLine}  ", parts)}{newLine}{close.Trim()}";
    }
}
