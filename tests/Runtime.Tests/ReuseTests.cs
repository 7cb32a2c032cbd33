using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Runtime.Tests;

/// <summary>A pooled object keeps for its next use what scripts have set on it, but nothing that is still under way.</summary>
public sealed class ReuseTests : RuntimeTest
{
    private static readonly Type[] Types = [.. DefaultComponentTests.Components, .. typeof(Component).Assembly.GetExportedTypes()];

    /// <summary>The script members that can be called on each class of components.</summary>
    private static readonly (Type Type, MethodInfo Method)[] Calls =
    [
        .. from type in Types
           where type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && type != typeof(ShadowProjector) // its target is a saved value
           from method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public).Concat(Extensions.Where(method => method.GetParameters()[0].ParameterType == type))
           where method.IsDefined(typeof(ScriptMemberAttribute)) && method is { IsGenericMethod: false, IsSpecialName: false }
           select (type, method),
    ];

    private static IEnumerable<MethodInfo> Extensions => typeof(GameRoot).Assembly.GetExportedTypes().Concat(typeof(Component).Assembly.GetExportedTypes())
        .SelectMany(static type => type.GetMethods(BindingFlags.Static | BindingFlags.Public)).Where(static method => method.IsDefined(typeof(ExtensionAttribute)));

    [Fact]
    public void What_a_script_begins_on_a_pooled_object_ends_with_its_use()
    {
        var faults = Calls.SelectMany(static call => Reuse(call.Type, call.Method)).ToList();
        TakeErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>What changes in the next use of an object, but not on a new one.</summary>
    private static List<string> Reuse(Type type, MethodInfo method)
    {
        var prefab = GameObject.CreateInert(type.Name);
        var target = new GameObject("target");
        target.Transform.Position = Vector3.One;
        if (prefab.GetComponent(type) == null)
            prefab.AddComponent(type);
        var used = Spawn();
        var component = used.GetComponent(type);
        object?[] arguments = [.. method.GetParameters().Select((parameter, i) => parameter.ParameterType == type ? component : Argument(parameter.ParameterType, i, target))];
        try
        {
            method.Invoke(component, arguments);
        }
        catch (Exception e) when (e is TargetInvocationException or TargetException)
        {
            // It needs more than this, or has destroyed itself.
        }
        Frame.Run();
        GameObjectPool.Instance.Free(used);
        GameObject[] both = [Spawn(), Spawn()];
        Dictionary<string, string>[] before = [.. both.Select(Describe)];
        target.Transform.Position *= 2f;
        RunFrames(3);
        Dictionary<string, string>[] after = [.. both.Select(Describe)];
        Array.ForEach([.. both, target, prefab], EngineObject.DestroyNow);
        return [.. after[0].Keys.Where(key => Changes(0, key) && !Changes(1, key)).Take(1).Select(key => $"{type.Name}.{method.Name}: {key} goes from {before[0][key]} to {after[0][key]}")];

        bool Changes(int i, string key) => before[i].TryGetValue(key, out var old) && after[i].TryGetValue(key, out var now) && old != now;

        GameObject Spawn()
        {
            var instance = GameObjectPool.Instance.Spawn(prefab)!;
            Frame.Run();
            return instance;
        }
    }

    private static object? Argument(Type type, int index, GameObject target) =>
        type == typeof(GameObject) ? target
        : type == typeof(Transform) ? target.Transform
        : type == typeof(Vector3) ? Vector3.One
        : type == typeof(string) ? "name"
        : type.IsPrimitive ? Convert.ChangeType(index + 1, type, CultureInfo.InvariantCulture)
        : type.IsValueType ? Activator.CreateInstance(type) : null;

    /// <summary>The simple values that its components show.</summary>
    private static Dictionary<string, string> Describe(GameObject instance) => new(
        from component in instance == null ? [] : instance.Components
        from property in component.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public)
        where (property.PropertyType.IsValueType || property.PropertyType == typeof(string)) && property.GetIndexParameters().Length == 0
        select KeyValuePair.Create($"{component.GetType().Name}.{property.Name}", Read(property, component)));

    private static string Read(PropertyInfo property, Component component)
    {
        try
        {
            return $"{property.GetValue(component)}";
        }
        catch (TargetInvocationException)
        {
            return "";
        }
    }
}
