using SDL;

namespace Engine;

/// <summary>The hardware that the program runs on, for diagnostics.</summary>
public static unsafe class DeviceInfo
{
    private const float DpiAtUnitScale = 96f;

    public static string ProcessorName => field ??= ReadProcessorName();

    public static int ProcessorCount => Environment.ProcessorCount;

    public static string GraphicsName => GraphicsDevice.Name;

    public static string GraphicsVersion => GraphicsDevice.Version;

    /// <summary>The shader model times ten. The engine requires OpenGL 4.5, which corresponds to shader model 5.0.</summary>
    public static int ShaderLevel => 50;

    /// <summary>Megabytes.</summary>
    public static int SystemMemory => SDL3.SDL_GetSystemRAM();

    /// <summary>Megabytes; 0 if the driver doesn't report it.</summary>
    public static int GraphicsMemory
    {
        get
        {
            const Silk.NET.OpenGL.GLEnum dedicatedKilobytes = (Silk.NET.OpenGL.GLEnum)0x9047;
            var isReported = Display.IsOpen && SDL3.SDL_GL_ExtensionSupported("GL_NVX_gpu_memory_info");
            return isReported ? GraphicsDevice.Gl.GetInteger(dedicatedKilobytes) / 1024 : 0;
        }
    }

    /// <summary>The mode of the window's monitor; zeros without one.</summary>
    public static (int Width, int Height, int RefreshRate) Monitor
    {
        get
        {
            var mode = Display.IsOpen ? SDL3.SDL_GetCurrentDisplayMode(SDL3.SDL_GetDisplayForWindow(Display.Window)) : null;
            return mode is null ? default : (mode->w, mode->h, Maths.RoundToInt(mode->refresh_rate));
        }
    }

    public static float Dpi => Display.IsOpen ? SDL3.SDL_GetWindowDisplayScale(Display.Window) * DpiAtUnitScale : 0f;

    private static string ReadProcessorName()
    {
        const string file = "/proc/cpuinfo";
        var line = File.Exists(file) ? File.ReadLines(file).FirstOrDefault(static line => line.StartsWith("model name", StringComparison.Ordinal)) : null;
        return line?[(line.IndexOf(':') + 1)..].Trim() ?? System.Runtime.InteropServices.RuntimeInformation.ProcessArchitecture.ToString();
    }
}
