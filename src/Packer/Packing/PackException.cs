namespace Packer;

/// <summary>A fatal packing error; the message names the file, the line and the reason.</summary>
public sealed class PackException(string message) : Exception(message);
