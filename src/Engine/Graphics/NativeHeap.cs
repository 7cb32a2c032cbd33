using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Tunes the C library's allocator for the graphics driver.</summary>
internal static partial class NativeHeap
{
    private const int TrimThresholdOption = -1;
    private const int MmapThresholdOption = -3;
    private const int TrimThresholdBytes = 256 << 20;
    private const int MmapThresholdBytes = 32 << 20;

    /// <summary>
    /// Software drivers allocate and free megabytes in every frame. By default glibc returns them to the kernel each time, and the
    /// page faults of taking them back cost ten times the drawing in a scene with many materials.
    /// </summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetOption(TrimThresholdOption, TrimThresholdBytes);
            _ = SetOption(MmapThresholdOption, MmapThresholdBytes);
        }
        catch (Exception e) when (e is EntryPointNotFoundException or DllNotFoundException)
        {
            // Other C libraries have neither the function nor the problem.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
