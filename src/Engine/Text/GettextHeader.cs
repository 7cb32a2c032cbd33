using System.Text;

namespace Engine;

/// <summary>Reads the header of a gettext catalog, compiled or not: lines of the form "Name: value".</summary>
public static class GettextHeader
{
    /// <summary>The value of the first line with this name; null if there is none.</summary>
    public static string? Find(string header, string name)
    {
        foreach (var line in header.AsSpan().EnumerateLines())
        {
            if (line.StartsWith(name + ":", StringComparison.OrdinalIgnoreCase))
                return line[(name.Length + 1)..].Trim().ToString();
        }
        return null;
    }

    /// <summary>The charset that the header declares; UTF-8 if it declares none or still has the template's placeholder.</summary>
    /// <exception cref="InvalidDataException">The charset is unknown.</exception>
    public static Encoding FindEncoding(string header)
    {
        const string key = "charset=";
        var contentType = Find(header, "Content-Type") ?? "";
        var start = contentType.IndexOf(key, StringComparison.OrdinalIgnoreCase);
        var name = start < 0 ? "" : contentType[(start + key.Length)..].Split(';')[0].Trim().ToUpperInvariant();
        if (name is "" or "CHARSET" or "UTF8")
            return Encoding.UTF8;
        try
        {
            var byCodePage = name.StartsWith("CP", StringComparison.Ordinal) && int.TryParse(name.AsSpan(2), out var codePage)
                ? CodePagesEncodingProvider.Instance.GetEncoding(codePage)
                : null;
            return byCodePage ?? CodePagesEncodingProvider.Instance.GetEncoding(name) ?? Encoding.GetEncoding(name);
        }
        catch (Exception e) when (e is ArgumentException or NotSupportedException)
        {
            throw new InvalidDataException($"The charset '{name}' is unknown.");
        }
    }
}
