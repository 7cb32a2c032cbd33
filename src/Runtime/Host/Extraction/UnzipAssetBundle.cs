using System.Globalization;
using ICSharpCode.SharpZipLib.Zip;
using Archive = ICSharpCode.SharpZipLib.Zip.ZipFile;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>Unpacks the zipped bundles of the package into the download cache, once for each package.</summary>
public sealed class UnzipAssetBundle : IDisposable
{
    private const string List = "zip_list.txt";
    private const string Marker = "unziped.txt";
    private const string BundleFolder = "AssetBundle/";
    private const int ArchivesPerFrame = 2;

    private readonly Dictionary<string, List<string>> zipDic = new(StringComparer.Ordinal);
    private readonly Queue<string> zipQueue = new();
    private readonly UnzipAssetBundleView view = new();
    private readonly string unzipDir = LuaBundleFiles.CacheFolder;

    private FrameListener? listener;
    private Action? finishCallback;

    // A new package has another list or version, and must be unpacked again.
    private string MarkerText => string.Create(CultureInfo.InvariantCulture, $"{zipDic.Count}\n{Application.Version}");

    /// <param name="finishCallback">Called when everything is there; not if an archive fails.</param>
    public void Start(Action? finishCallback)
    {
        Dispose();
        this.finishCallback = finishCallback;
        Directory.CreateDirectory(unzipDir);
        ReadList();
        var marker = Path.Join(unzipDir, Marker);
        if (zipDic.Count == 0 || (File.Exists(marker) && File.ReadAllText(marker) == MarkerText))
        {
            finishCallback.Raise();
            return;
        }
        Log.Info($"[UnzipAssetBundle] Start CrateFolders: {unzipDir}");
        foreach (var bundle in zipDic.Values.SelectMany(static bundles => bundles))
        {
            if (SafePath.TryJoin(unzipDir, bundle, out var path))
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        }
        Log.Info("[UnzipAssetBundle] start unzip all file");
        view.Open();
        view.SetProgress(0, 100);
        listener = Scheduler.AddFrameListener(UnzipSome, Lifetime.Game);
    }

    /// <summary>Cancels the extraction.</summary>
    public void Dispose() => Scheduler.RemoveFrameListener(listener);

    private void ReadList()
    {
        zipDic.Clear();
        zipQueue.Clear();
        if (!StreamingAssets.Existed(List))
            return;
        foreach (var line in StreamingAssets.ReadAllText(List).Split('\n'))
        {
            var fields = line.TrimEnd('\r').Split(' ');
            if (fields.Length != 2)
                continue;
            if (!zipDic.TryGetValue(fields[0], out var bundles))
            {
                zipDic.Add(fields[0], bundles = []);
                zipQueue.Enqueue(fields[0]);
            }
            bundles.Add(fields[1].Replace(BundleFolder, ""));
        }
    }

    private void UnzipSome()
    {
        for (var i = 0; i < ArchivesPerFrame; i++)
        {
            if (!zipQueue.TryDequeue(out var name))
            {
                Finish();
                return;
            }
            var succeeded = Unzip(name);
            view.SetProgress(zipDic.Count - zipQueue.Count, zipDic.Count);
            if (succeeded)
                continue;
            Log.Error($"[UnZipAllFile] unzip fail {name}");
            Dispose();
            return;
        }
    }

    private bool Unzip(string name)
    {
        try
        {
            using var archive = new Archive(SafePath.Join(Application.StreamingAssetsFolder, name));
            var files = archive.Cast<ZipEntry>().Where(static entry => !entry.IsDirectory && entry.Name.Length > 0)
                .Select(entry => (entry, SafePath.Join(unzipDir, entry.Name.Replace(BundleFolder, "")))).ToArray();
            archive.Extract(files, unzipDir);
            return true;
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
            return false;
        }
    }

    private void Finish()
    {
        Log.Info("[UnZipAllFile] unzip succ");
        File.WriteAllText(Path.Join(unzipDir, Marker), MarkerText);
        view.Close();
        Dispose();
        finishCallback.Raise();
    }
}
