namespace System.Runtime.CompilerServices;

/// <summary>The compiler asks for this type to make records; the framework that compilers run on lacks it.</summary>
internal static class IsExternalInit;
