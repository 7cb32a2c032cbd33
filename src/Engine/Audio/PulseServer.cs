using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Asks PulseAudio whether it always has an output device: SDL 3 ends the process once there is none.</summary>
internal static unsafe partial class PulseServer
{
    private const string Library = "libpulse.so.0";
    private const int DontStart = 1, IsReady = 4;

    /// <summary>The field <c>name</c> of <c>pa_module_info</c>, in bytes.</summary>
    private const int ModuleName = 8;

    private enum Answer
    {
        None, MayLackOutput, AlwaysHasOutput,
    }

    /// <summary>Whether a PulseAudio server runs that has no substitute for a missing device, as most have.</summary>
    public static bool MayLackOutput()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return false;
        var loop = NewLoop();
        var context = NewContext(GetApi(loop), "Brennik");
        var answer = Answer.None;
        if (Connect(context, null, DontStart, 0) >= 0)
        {
            while (GetState(context) < IsReady && Iterate(loop, 1, 0) >= 0)
            {
            }
            if (GetState(context) == IsReady)
            {
                ReleaseOperation(ListModules(context, &Receive, &answer));
                while (answer == Answer.None && GetState(context) == IsReady && Iterate(loop, 1, 0) >= 0)
                {
                }
            }
            Disconnect(context);
        }
        ReleaseContext(context);
        Free(loop);
        return answer == Answer.MayLackOutput;
    }

    /// <summary>Called for each module, and once more at the end of the list. PipeWire, which can stand in for the server, has a substitute of its own.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Receive(nint context, nint module, int isEnd, Answer* answer)
    {
        if (isEnd != 0)
            *answer = *answer == Answer.None ? Answer.MayLackOutput : *answer;
        else if (Marshal.PtrToStringUTF8(Marshal.ReadIntPtr(module, ModuleName)) is { } name && (name == "module-always-sink" || name.Contains("pipewire", StringComparison.Ordinal)))
            *answer = Answer.AlwaysHasOutput;
    }

    [LibraryImport(Library, EntryPoint = "pa_mainloop_new")]
    private static partial nint NewLoop();

    [LibraryImport(Library, EntryPoint = "pa_mainloop_get_api")]
    private static partial nint GetApi(nint loop);

    [LibraryImport(Library, EntryPoint = "pa_mainloop_iterate")]
    private static partial int Iterate(nint loop, int isBlocking, nint result);

    [LibraryImport(Library, EntryPoint = "pa_mainloop_free")]
    private static partial void Free(nint loop);

    [LibraryImport(Library, EntryPoint = "pa_context_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint NewContext(nint api, string name);

    [LibraryImport(Library, EntryPoint = "pa_context_connect", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Connect(nint context, string? server, int flags, nint spawning);

    [LibraryImport(Library, EntryPoint = "pa_context_get_state")]
    private static partial int GetState(nint context);

    [LibraryImport(Library, EntryPoint = "pa_context_get_module_info_list")]
    private static partial nint ListModules(nint context, delegate* unmanaged[Cdecl]<nint, nint, int, Answer*, void> callback, Answer* result);

    [LibraryImport(Library, EntryPoint = "pa_operation_unref")]
    private static partial void ReleaseOperation(nint operation);

    [LibraryImport(Library, EntryPoint = "pa_context_disconnect")]
    private static partial void Disconnect(nint context);

    [LibraryImport(Library, EntryPoint = "pa_context_unref")]
    private static partial void ReleaseContext(nint context);
}
