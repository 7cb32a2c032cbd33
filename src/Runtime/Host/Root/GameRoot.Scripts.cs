using System.Diagnostics.CodeAnalysis;

namespace Brennik;

// What scripts ask of the root.
public sealed partial class GameRoot
{
    /// <summary>Lets the render engine unload what only the old scene has used.</summary>
    [ScriptMember] public void OnPrepareChangeScene() => SrpEngine.SRPEngine.OnPrepareChangeScene();

    /// <summary>Closes the script bundles that are held open; the next script that is read opens its own again.</summary>
    [ScriptMember] public void PruneLuaBundles() => luaLoader?.PruneLuaBundles();

    [ScriptMember] public void OverrideLuaBundle(string fileName, string bundleName) => luaLoader?.OverrideLuaBundle(fileName, bundleName);

    [ScriptMember] public static bool IsLuaFileExist(string path) => Instance.OrNull()?.luaLoader?.IsLuaFileExist(path) ?? false;

    [ScriptMember] public static string GetAliasResPath([AllowNull] string path) => path!;

    /// <summary>Sets which lines reach the console log: all of them in development, else only errors.</summary>
    [ScriptMember]
    public void UpdateLogEnable(bool isForceClose)
    {
        Log.Enabled = !isForceClose;
        Log.Filter = Application.IsDevelopmentBuild && ChannelAgent.GetOutlog() ? LogKind.Info : LogKind.Error;
    }

    /// <summary>Caps the short side of the screen resolution, keeping the aspect ratio.</summary>
    [ScriptMember]
    public void LimitScreenResolution(int limit)
    {
        var (width, height) = (Screen.Width, Screen.Height);
        if (Math.Min(width, height) <= limit)
            return;
        if (width > height)
            Screen.SetResolution(Maths.ToInt((float)width / height * limit), limit, true);
        else
            Screen.SetResolution(limit, Maths.ToInt((float)height / width * limit), true);
    }

    /// <summary>Compiles the collection's variants of the material's shader, once for each shader.</summary>
    [ScriptMember]
    public void WarmShader(ShaderVariantCollection? collection, Material? material)
    {
        if (collection == null || material == null)
            Log.Error($"WarmShader Fail,  {collection == null} {material == null}");
        else if (warmupSet.Add(material.Shader.Name))
            collection.Warm(material.Shader);
    }

    [ScriptMember] public void SetCrashUserID([AllowNull] string userID) => CrashReport.SetUser(userID ?? "");

    [ScriptMember] public void SetCrashSceneID(int sceneID) => CrashReport.SetScene(sceneID);

    [ScriptMember] public FPSSampler GetFPSSampler() => GameObject.GetOrAddComponent<FPSSampler>();

    [ScriptMember] public int DebugClientVersion() => 11;

    [ScriptMember] public static bool IsUseAndroid64() => true;

    [ScriptMember] public static bool IsNewLuaBinding() => true;

    [ScriptMember] public static bool IsSrpNetClient() => true;

    [ScriptMember] public static long GetEditorTimeStamp() => 0;

    [ScriptMember] public static void SetIsCollectGraphicMem(bool value) => isCollectGraphicMem = isShowGraphicWindow = value;

    [ScriptMember] public static void SetIsLowMemColllect(bool value) => isLowMemColllect = value;

    // Scripts still call these, but only older clients acted on them.
    [ScriptMember]
    public void GameRealExit()
    {
    }

    [ScriptMember]
    public static void AddLuaWarning([AllowNull] string note, [AllowNull] string level)
    {
    }
}
