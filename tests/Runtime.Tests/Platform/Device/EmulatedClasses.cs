using System.Runtime.CompilerServices;
using Player.Device;

namespace Runtime.Tests.Platform.Device;

/// <summary>Makes the phone's Java classes known before the first test asks for one.</summary>
internal static class EmulatedClasses
{
    [ModuleInitializer]
    internal static void Add() => JavaClassRegistry.Add(typeof(DeviceLayer).Assembly);
}
