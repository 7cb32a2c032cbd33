using System.Globalization;
using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Runtime.Tests;

/// <summary>A pooled object keeps for its next use what scripts have set on it, but nothing that is still under way.</summary>
public sealed class ReuseTests : RuntimeTest
{
    private static readonly Type[] Types = [.. DefaultComponentTests.Components, .. typeof(Component).Assembly.GetExportedTypes(), typeof(Careless)];

    private static int called;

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
        var faults = Calls.SelectMany(static call => Reuse(call.Type, isLate: false, call.Method)).ToList();
        foreach (var type in Calls.GroupBy(static call => call.Type, static call => call.Method))
        {
            // Some things need two calls, such as to show and to change something.
            faults.AddRange(Reuse(type.Key, isLate: false, [.. type]));
            faults.AddRange(Reuse(type.Key, isLate: false, [.. type.Reverse()]));

            // A script that was waiting may not know that the object is back in its pool.
            faults.AddRange(type.SelectMany(method => Reuse(type.Key, isLate: true, method)));
        }
        TakeErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void What_a_component_has_found_at_its_start_lasts_and_what_it_begins_can_begin_again()
    {
        var (prefab, home, target) = (GameObject.CreateInert("careless"), new GameObject("home"), new GameObject("target"));
        prefab.AddComponent<Careless>();
        home.Transform.Position = Vector3.UnitX;
        for (var use = 1; use <= 3; use++)
        {
            var careless = GameObjectPool.Instance.Spawn(prefab)!.GetComponent<Careless>()!;
            Frame.Run();
            var before = (careless.Steps, careless.Frames, careless.Delays, careless.Pulses, careless.Size);
            RunFrames(5);
            Assert.Equal(before with { Pulses = before.Pulses + 5 }, (careless.Steps, careless.Frames, careless.Delays, careless.Pulses, careless.Size));
            careless.Begin(target.Transform);
            RunFrames(5);
            Assert.Equal((before.Steps + 5, before.Frames + 5, before.Delays + 2, before.Pulses + 10), (careless.Steps, careless.Frames, careless.Delays, careless.Pulses));
            Assert.True(careless.Size > before.Size && careless.Home.IsNear(Vector3.UnitX));
            GameObjectPool.Instance.Free(careless.GameObject);
        }
    }

    /// <summary>What changes in the next use of an object, but not on a new one, if these are called before or after its return.</summary>
    private static List<string> Reuse(Type type, bool isLate, params MethodInfo[] methods)
    {
        var prefab = GameObject.CreateInert(type.Name);
        var target = new GameObject("target");
        target.Transform.Position = Vector3.One;
        if (prefab.GetComponent(type) == null)
            prefab.AddComponent(type);
        var used = Spawn();
        var component = used.GetComponent(type);
        if (isLate)
            GameObjectPool.Instance.Free(used);
        foreach (var method in methods)
        {
            object?[] arguments = [.. method.GetParameters().Select((parameter, i) => parameter.ParameterType == type ? component : Argument(parameter.ParameterType, i, target))];
            if (method.IsStatic)
                arguments = [.. arguments.Select(static argument => argument is Delegate ? null : argument)]; // scripts wait for the end of these tweens in any case
            try
            {
                method.Invoke(component, arguments);
            }
            catch (Exception e) when (e is TargetInvocationException or TargetException)
            {
                // It needs more than this, or has destroyed itself.
            }
        }
        Frame.Run();
        if (!isLate)
            GameObjectPool.Instance.Free(used);
        GameObject[] both = [Spawn(), Spawn()];
        called = 0;
        Dictionary<string, string>[] before = [.. both.Select(Describe)];
        target.Transform.Position *= 2f;
        RunFrames(3);
        Dictionary<string, string>[] after = [.. both.Select(Describe)];
        var changes = after[0].Keys.Where(key => Changes(0, key) && !Changes(1, key)).Select(key => $"{key} goes from {before[0][key]} to {after[0][key]}").Take(1);
        if (called > 0)
            changes = changes.Append("a callback of the last use is called");
        string[] faults = [.. changes.Select(change => $"{type.Name}.{(methods.Length == 1 ? methods[0].Name : "*")}{(isLate ? ", late" : "")}: {change}")];
        Array.ForEach([.. both, target, prefab], EngineObject.DestroyNow);
        return [.. faults];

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
        : type.IsSubclassOf(typeof(Delegate)) ? Callback(type)
        : type.IsPrimitive ? Convert.ChangeType(index + 1, type, CultureInfo.InvariantCulture)
        : type.IsValueType ? Activator.CreateInstance(type) : null;

    private static Delegate Callback(Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        return Expression.Lambda(type, Expression.Block(Expression.Call(((Action)Note).Method), Expression.Default(invoke.ReturnType)),
            invoke.GetParameters().Select(static parameter => Expression.Parameter(parameter.ParameterType))).Compile();
    }

    private static void Note() => called++;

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
