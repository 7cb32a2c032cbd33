using System.Text;

namespace Engine;

/// <summary>A file of any content, as bytes and as text.</summary>
[ScriptType("Engine.TextAsset")]
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    private string? text;

    [ScriptMember] public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes read as UTF-8, without a byte order mark.</summary>
    [ScriptMember] public string Text => text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);
}
