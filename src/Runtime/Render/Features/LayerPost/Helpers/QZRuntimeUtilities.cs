using System.Numerics;
using System.Reflection;
using SrpEngine;

namespace QZPostProcessing;

/// <summary>The blits, shared objects and class discovery of the layer post stack.</summary>
public static class QZRuntimeUtilities
{
    [OutlivesRestart] private static Mesh? s_FullscreenTriangle;
    [OutlivesRestart] private static QZPostProcessResources? ownResources;
    private static readonly PerGame<QZPostProcessResources?> resources = new();
    private static readonly PerGame<Material?> copyMaterial = new(static () => null, Destroy);
    private static readonly Lazy<Type[]> AssemblyTypes = new(FindTypes);

    /// <summary>One triangle that covers the viewport.</summary>
    public static Mesh fullscreenTriangle => s_FullscreenTriangle = s_FullscreenTriangle.OrNull() ?? CreateFullscreenTriangle();

    /// <summary>Copies a texture with the shader of the resources that were handed in last.</summary>
    public static Material copyStdMaterial =>
        copyMaterial.Value = copyMaterial.Value.OrNull() ?? CreateMaterial(Require(resources.Value.OrNull()?.shaders.copyStd), "CopyStd");

    public static RenderTextureFormat defaultHDRRenderTextureFormat =>
        RenderTextureFormat.ARGBHalf.IsSupported() ? RenderTextureFormat.ARGBHalf : RenderTextureFormat.DefaultHDR;

    /// <summary>The program's own shaders, for layers that name no resources.</summary>
    internal static QZPostProcessResources defaultResources => ownResources = ownResources.OrNull() ?? DataAsset.Create<QZPostProcessResources>();

    /// <summary>Makes these the resources of <see cref="copyStdMaterial"/>.</summary>
    public static void UpdateResources(QZPostProcessResources? next)
    {
        resources.Value = next;
        if (copyMaterial.Value is { } copy && copy != null && copy.Shader != next.OrNull()?.shaders.copyStd)
            Destroy(copy);
    }

    /// <summary>Records a full-screen draw of a sheet, with the source as the global "_MainTex". Pass −1 draws all passes.</summary>
    public static void BlitFullscreenTriangle(this CommandBuffer cmd, TargetId source, TargetId destination, QZPropertySheet sheet, int pass)
    {
        cmd.SetGlobalTexture(QZShaderIDs.MainTex, source);
        cmd.DrawFullscreenTriangle(destination, sheet, pass);
    }

    /// <inheritdoc cref="BlitFullscreenTriangle(CommandBuffer, TargetId, TargetId, QZPropertySheet, int)"/>
    public static void BlitFullscreenTriangle(this CommandBuffer cmd, Texture source, TargetId destination, QZPropertySheet sheet, int pass)
    {
        cmd.SetGlobalTexture(QZShaderIDs.MainTex, source);
        cmd.DrawFullscreenTriangle(destination, sheet, pass);
    }

    public static void BuiltinBlit(this CommandBuffer cmd, TargetId source, TargetId destination, Material material, int pass)
    {
        cmd.SetTarget(destination);
        cmd.Blit(source, TargetId.Current, material, pass);
    }

    public static void Destroy(EngineObject? target) => EngineObject.DestroyNow(target);

    /// <summary>All classes of the assemblies that can hold effects: this one and those that refer to it.</summary>
    public static Type[] GetAllAssemblyTypes() => AssemblyTypes.Value;

    /// <summary>Lists those classes on another thread, since that takes some 20 ms.</summary>
    internal static void FindTypesAhead() => ThreadPool.QueueUserWorkItem(static _ => GetAllAssemblyTypes());

    public static IEnumerable<Type> GetAllTypesDerivedFrom<T>() => GetAllAssemblyTypes().Where(static type => type.IsSubclassOf(typeof(T)));

    private static Type[] FindTypes()
    {
        var own = typeof(QZRuntimeUtilities).Assembly;
        var ownName = own.GetName().Name;
        return
        [
            .. AppDomain.CurrentDomain.GetAssemblies()
                .Where(assembly => assembly == own || Array.Exists(assembly.GetReferencedAssemblies(), name => name.Name == ownName))
                .SelectMany(GetTypes),
        ];
    }

    /// <summary>The attribute that the class itself must carry.</summary>
    public static T GetAttribute<T>(this Type type) where T : Attribute =>
        type.GetCustomAttribute<T>(inherit: false) ?? throw new ArgumentException($"{type} has no {typeof(T).Name}.");

    internal static Shader Require(Shader? shader) => ShaderCheck.IsUsable(shader) ? shader : throw new ArgumentException($"Invalid shader ({shader})");

    internal static Material CreateMaterial(Shader shader, string name) =>
        new(shader) { Name = $"PostProcess - {name}", HideFlags = HideFlags.DontSave | HideFlags.DontUnload };

    private static void DrawFullscreenTriangle(this CommandBuffer cmd, TargetId destination, QZPropertySheet sheet, int pass)
    {
        cmd.SetTarget(destination);
        cmd.DrawMesh(fullscreenTriangle, Matrix4.Identity, sheet.material, 0, pass, sheet.properties);
    }

    private static Mesh CreateFullscreenTriangle()
    {
        var mesh = new Mesh { Name = "Fullscreen Triangle", HideFlags = HideFlags.DontUnload };
        mesh.SetVertices([new Vector3(-1f, -1f, 0f), new Vector3(-1f, 3f, 0f), new Vector3(3f, -1f, 0f)]);
        mesh.SetTriangles([0, 1, 2], 0);
        return mesh;
    }

    private static Type[] GetTypes(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException)
        {
            return [];
        }
    }
}
