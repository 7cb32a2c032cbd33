using System.Text;

namespace Scripting;

/// <summary>A string of a script that isn't UTF-8, kept as it is for the script that gets it back. Whoever shows it shows replacement characters.</summary>
public sealed class ScriptBytes(byte[] bytes)
{
    public ReadOnlySpan<byte> Span => bytes;

    public override string ToString() => Encoding.UTF8.GetString(bytes);
}
