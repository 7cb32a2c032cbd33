using Brennik;
using Game;

/// <summary>Authoring checks that report misplaced effects, colliders among the models and expensive water in a map.</summary>
public sealed class SceneOptimizeHelper
{
    private const string WarningLevel = "Normal";

    private bool isAllowHighPerformance;

    public static string GetGameObjectHierarchyPath(Transform transform) =>
        transform.Parent == null ? transform.Name : $"{GetGameObjectHierarchyPath(transform.Parent)}/{transform.Name}";

    public static void CheckSceneEffect()
    {
        var main = GameObject.Find(SceneOptimize.RootName);
        if (main == null || main.Transform.Parent != null)
            return;
        foreach (var particles in main.GetComponentsInChildren<ParticleSystem>())
        {
            if (particles.GetComponentInParent<GameObjectAttach>() != null)
                continue;
            Log.Error($"场景中的粒子特效请严格使用GameObjectAttach来加载，通知特效处理, {GetGameObjectHierarchyPath(particles.Transform)},   {Scenes.Active.Name}");
            GameRoot.AddLuaWarning("场景中的特效请严格使用GameObjectAttach来加载，通知特效处理", WarningLevel);
        }
        foreach (var attach in main.GetComponentsInChildren<GameObjectAttach>())
        {
            if (attach.GetComponentInParent<CameraCullObj>() == null)
                Log.Error($"场景中的粒子特效没用使用CullObj，通知特效处理, {GetGameObjectHierarchyPath(attach.Transform)},   {Scenes.Active.Name}");
        }
    }

    public static void CheckComponents()
    {
        if (GameObject.Find(SceneOptimize.ModelsPath).OrNull()?.GetComponentInChildren<Collider>() == null)
            return;
        Log.Error($"场景中存在非法组件，请通知地编 进行一健优化{Scenes.Active.Name}");
        GameRoot.AddLuaWarning("场景中存在非法组件，请通知美术进行一健优化", WarningLevel);
    }

    public void CheckScene(bool isAllowHighPerformance)
    {
        this.isAllowHighPerformance = isAllowHighPerformance;
        CheckSceneEffect();
        CheckComponents();
        CheckWater();
    }

    public void CheckWater()
    {
        var waters = GameObject.Find(SceneOptimize.WatersPath);
        if (isAllowHighPerformance || waters == null)
            return;
        foreach (var renderer in waters.GetComponentsInChildren<Renderer>())
        {
            if (renderer.SharedMaterial != null && renderer.SharedMaterial.Shader.Name == "Water/RefractWaveWater")
                Log.Error($"场景中的水请不要再使用RefractWaveWater, {renderer.Name},   {Scenes.Active.Name}");
        }
    }
}
