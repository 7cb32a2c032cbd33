using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Brennik;

// Screenshots.
public static partial class UtilHost
{
    /// <summary>Captures the screen as a texture once the frame has been drawn.</summary>
    /// <param name="callback">Gets the texture, or null if it can't be made.</param>
    /// <param name="size">How many times the size of the screen.</param>
    /// <param name="convertJPG">Encodes the screenshot as JPEG and decodes it again.</param>
    [ScriptMember]
    public static void Screenshot(Action<Texture2D?> callback, int size, bool convertJPG)
    {
        Scheduler.RunCoroutine(Steps());

        IEnumerator Steps()
        {
            yield return new WaitForEndOfFrame();
            var captured = ScreenCapture.CaptureTexture(size);
            if (!convertJPG)
            {
                callback(captured);
                yield break;
            }
            var jpeg = ImageFile.EncodeJpeg(captured.ToImage());
            var texture = new Texture2D(captured.Width, captured.Height);
            EngineObject.Destroy(captured);
            callback(texture.LoadImage(jpeg, keepReadable: true) ? texture : null);
        }
    }

    /// <summary>Writes the screen into a PNG file; a name without a folder goes to the user's data.</summary>
    [ScriptMember]
    public static void Screenshot(string path, Action<bool, string>? callback = null, int size = 1)
    {
        Scheduler.RunCoroutine(Steps());

        IEnumerator Steps()
        {
            var name = path.Replace(Application.PersistentDataFolder + "/", "");
            var file = Path.GetFullPath(name, Application.PersistentDataFolder);
            yield return new WaitForEndOfFrame();
            var writing = ScreenCapture.CaptureFile(file, size);
            while (!writing.IsCompleted)
                yield return null;
            if (writing.Result)
                callback.Raise(true, name);
            else
                callback.Raise(false, "截屏出错！");
        }
    }

    [ScriptMember] public static void ScreenshotByJpg(Action<Texture2D?> callback) => Screenshot(callback, 1, true);

    [ScriptMember] public static void ScreenshotByPng(Action<Texture2D?> callback) => Screenshot(callback, 1, false);

    /// <summary>Writes a texture as a JPEG file, in a frame if there is one.</summary>
    /// <returns>Whether that worked.</returns>
    [ScriptMember]
    public static bool SaveScreenshot([AllowNull] Texture2D source, string path, Texture2D? frame = null)
    {
        if (source == null)
            return false;
        var framed = PhotoTool.PhotoAddFrame(source, frame);
        try
        {
            RuntimeAssetHelper.InsureDirectory(path);
            File.WriteAllBytes(path, ImageFile.EncodeJpeg(framed.ToImage()));
            return true;
        }
        catch (Exception e)
        {
            Log.Warning($"The screenshot {path} could not be written: {e.Message}");
            return false;
        }
        finally
        {
            if (framed != source)
                EngineObject.Destroy(framed);
        }
    }
}
