using System.Globalization;
using System.Numerics;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine;

// Pretty-prints the binary form as JSON; a value that fits on one line stays on one.
internal sealed partial class DataText
{
    private const int MaxLineLength = 110;

    /// <summary>Lists of more numbers are written in Base64.</summary>
    private const int MaxInlineNumbers = 64;

    /// <summary>JSON cannot represent NaN or infinity. A single field falls back to its default, an array is written as Base64.</summary>
    private const string NonFinite = "null";

    public static string Write(byte[] data) => Write(new DataReader(data), "\n") + "\n";

    /// <param name="reader">Positioned at the value; advanced past it.</param>
    /// <param name="newLine">A line break and the present indentation.</param>
    private static string Write(DataReader reader, string newLine)
    {
        switch (reader.Tag)
        {
            case DataTag.Null:
                reader.Skip();
                return "null";
            case DataTag.True or DataTag.False:
                return reader.Bool() == true ? "true" : "false";
            case DataTag.Integer:
                return reader.Integer()!.Value.ToString(CultureInfo.InvariantCulture);
            case DataTag.String:
                return Quoted(reader.String()!);
            case DataTag.Numbers:
                return WriteNumbers(reader);
            case DataTag.List:
                var items = new string[reader.EnterList()];
                for (var i = 0; i < items.Length; i++)
                    items[i] = Write(reader, newLine + "  ");
                return Join("[", items, "]", newLine);
            case DataTag.Object:
                var members = new List<string>();
                for (var end = reader.EnterObject(); reader.Position < end;)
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
        string[] strings = [];
        // A 64-bit float doesn't hold all digits of a 64-bit integer.
        if (count <= MaxInlineNumbers && type == NumberType.Int64)
            strings = [.. Read<long>().Select(number => number.ToString(CultureInfo.InvariantCulture))];
        else if (count <= MaxInlineNumbers)
            strings = [.. Read<double>().Select(Number)];
        reader.Position = end;
        return count > 0 && (strings.Length == 0 || strings.Contains(NonFinite))
            ? $"\"{NumberTypes.Names[(int)type]}:{Convert.ToBase64String(bytes)}\""
            : $"[{string.Join(", ", strings)}]";

        T[] Read<T>() where T : unmanaged, INumberBase<T>
        {
            var numbers = new T[count];
            reader.Numbers<T>(numbers);
            return numbers;
        }
    }

    private static string Number(double value) => double.IsFinite(value) ? value.ToString("R", CultureInfo.InvariantCulture) : NonFinite;

    private static string Quoted(string text) => $"\"{JsonEncodedText.Encode(text, JavaScriptEncoder.UnsafeRelaxedJsonEscaping)}\"";

    private static string Join(string open, IReadOnlyList<string> parts, string close, string newLine)
    {
        var length = newLine.Length + parts.Sum(part => part.Length + 2);
        return length <= MaxLineLength && !parts.Any(part => part.Contains('\n'))
            ? $"{open}{string.Join(", ", parts)}{close}"
            : $"{open.Trim()}{newLine}  {string.Join($",{newLine}  ", parts)}{newLine}{close.Trim()}";
    }
}
