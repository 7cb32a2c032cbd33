using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// A video source in a form that is safe on ffmpeg's command line. A file is opened here and named by its descriptor, so its
/// path is never passed at all; a URL must be HTTP and is percent-encoded.
/// </summary>
internal sealed class VideoInput : IDisposable
{
    /// <summary>Playlist formats are left out, because they would make ffmpeg open further files and URLs.</summary>
    private const string Formats = "-format_whitelist mov,mp4,matroska,webm";

    private const int NetworkTimeoutMicroseconds = 15_000_000;

    private const int MaxDecoders = 2;

    private readonly SafeFileHandle? file;

    private VideoInput(SafeFileHandle file)
    {
        this.file = file;
        Location = $"/proc/{Environment.ProcessId}/fd/{file.DangerousGetHandle()}";
        Options = $"{Formats} -protocol_whitelist file";
    }

    private VideoInput(Uri url)
    {
        Url = url;
        Location = url.AbsoluteUri;
        Options = $"{Formats} -protocol_whitelist http,https,tcp,tls -rw_timeout {NetworkTimeoutMicroseconds}";
        if (url.Scheme == Uri.UriSchemeHttps)
            Options += " -tls_verify 1 -ca_file /etc/ssl/certs/ca-certificates.crt";
    }

    /// <summary>Each decoder of this input holds one of these while its process runs, so that quick seeks don't pile processes up.</summary>
    public SemaphoreSlim DecoderSlots { get; } = new(MaxDecoders);

    /// <summary>Null for a file.</summary>
    public Uri? Url { get; }

    /// <summary>The argument that names the input.</summary>
    public string Location { get; }

    /// <summary>The options that restrict what ffmpeg does with the input.</summary>
    public string Options { get; }

    /// <summary>Opens an HTTP URL, a "file://" URL, a path, or a path into the application package.</summary>
    public static VideoInput Open(string pathOrUrl)
    {
        var path = PackagePath.Resolve(pathOrUrl);
        if (path.StartsWith("file://", StringComparison.OrdinalIgnoreCase))
            path = new Uri(path).LocalPath;
        if (!Uri.TryCreate(path, UriKind.Absolute, out var url) || url.Scheme is not ("http" or "https"))
            return new VideoInput(SafePath.HasContent(path) ? File.OpenHandle(path) : throw new InvalidDataException("the file is empty"));
        if (url.AbsoluteUri.Any(character => character is '"' or '\\' or <= ' '))
            throw new UriFormatException("the URL contains a quote, a backslash or white space");
        return new VideoInput(url);
    }

    /// <summary>Writes a clip to a temporary file, since ffmpeg has to seek in it. The file is unlinked at once and so can't be left behind.</summary>
    public static VideoInput Open(byte[] content)
    {
        var path = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(path, content);
            return new VideoInput(File.OpenHandle(path));
        }
        finally
        {
            File.Delete(path);
        }
    }

    public void Dispose() => file?.Dispose();
}
