namespace Engine;

/// <summary>What surfaces outside all reflection probes reflect: the sky, approximated by the ambient light, or a cubemap.</summary>
public enum ReflectionMode { Skybox = 0, Custom = 1 }
