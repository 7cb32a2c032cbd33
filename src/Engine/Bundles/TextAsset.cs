using System.Text;

namespace Engine;

/// <summary>A file of any content, as bytes and as text.</summary>
[ScriptType("Engine.TextAsset")]
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    [ScriptMember] public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes read as UTF-8, without a byte order mark.</summary>
    [ScriptMember] public string Text => field ??= Read(Bytes);

    internal static string Read(byte[] file) => Encoding.UTF8.GetString(file.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? file.AsSpan(3) : file);
}
