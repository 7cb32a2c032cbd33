namespace Packer;

/// <summary>Something without which nothing can be packed; the message names the file, the line and the reason.</summary>
public sealed class PackException(string message) : Exception(message);
