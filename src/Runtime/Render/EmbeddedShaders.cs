using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Brennik;

/// <summary>Registers the runtime's shaders, in whichever folder they are, as soon as its assembly is used.</summary>
internal static class EmbeddedShaders
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Any scene or test may ask for a shader before the game has started.")]
    internal static void Register() => ShaderLibrary.Add(typeof(EmbeddedShaders).Assembly);
}
