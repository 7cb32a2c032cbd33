using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Asks PulseAudio for its output device, since SDL 3 ends the process if it has none.</summary>
internal static unsafe partial class PulseServer
{
    private const string Library = "libpulse.so.0";
    private const int DontStart = 1, IsReady = 4;

    /// <summary>The field <c>default_sink_name</c> of <c>pa_server_info</c>, in bytes.</summary>
    private const int DefaultSink = 48;

    /// <summary>Whether a PulseAudio server runs that has nothing to play on.</summary>
    public static bool LacksOutput()
    {
        if (!NativeLibrary.TryLoad(Library, out _))
            return false;
        var loop = NewLoop();
        var context = NewContext(GetApi(loop), "Brennik");
        bool? hasOutput = null;
        if (Connect(context, null, DontStart, 0) >= 0)
        {
            while (GetState(context) < IsReady && Iterate(loop, 1, 0) >= 0)
            {
            }
            if (GetState(context) == IsReady)
            {
                ReleaseOperation(GetServerInfo(context, &Receive, &hasOutput));
                while (hasOutput is null && GetState(context) == IsReady && Iterate(loop, 1, 0) >= 0)
                {
                }
            }
            Disconnect(context);
        }
        ReleaseContext(context);
        Free(loop);
        return hasOutput == false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Receive(nint context, nint info, bool?* hasOutput) => *hasOutput = info != 0 && Marshal.ReadIntPtr(info, DefaultSink) != 0;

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

    [LibraryImport(Library, EntryPoint = "pa_context_get_server_info")]
    private static partial nint GetServerInfo(nint context, delegate* unmanaged[Cdecl]<nint, nint, bool?*, void> callback, bool?* result);

    [LibraryImport(Library, EntryPoint = "pa_operation_unref")]
    private static partial void ReleaseOperation(nint operation);

    [LibraryImport(Library, EntryPoint = "pa_context_disconnect")]
    private static partial void Disconnect(nint context);

    [LibraryImport(Library, EntryPoint = "pa_context_unref")]
    private static partial void ReleaseContext(nint context);
}
