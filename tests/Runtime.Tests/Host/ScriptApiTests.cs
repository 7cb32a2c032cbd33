using System.Reflection;
using Scripting;

namespace Runtime.Tests.Host;

/// <summary>Compares what scripts find in the client with the names that the games' scripts count on.</summary>
public sealed class ScriptApiTests : HostTest
{
    private static readonly string[] Preloads =
    [
        "MeshRenderer", "BoxCollider", "MeshCollider", "SphereCollider", "CapsuleCollider", "CharacterController",
        "Animation", "AnimationClip", "AnimationState", "SkinWeights", "RenderTexture", "CapsuleBody",
    ];

    public ScriptApiTests() => Play("""
        function find(path)
          local at = _G
          for name in path:gmatch("[^.]+") do at = at and at[name] end
          return at
        end

        -- A module that only holds nested types is a plain table. A class has a metatable, and a first lookup builds its members.
        function isClass(value)
          return getmetatable(value) ~= nil and value.NoSuchMember == nil and getmetatable(value).__tostring ~= nil
        end
        """);

    [Fact]
    public void Every_listed_class_exists() =>
        AssertAll(Listed("script-api.txt"), static name => $"return isClass(find('{name}'))");

    [Fact]
    public void Every_listed_constructor_makes_a_delegate_of_its_own_type() => AssertAll(Listed("script-delegates.txt"), static name => $"""
        local class = find('{name}')
        return isClass(class) and typeof(class(print)) == class and class(print) == class(print) and class(print, _G) ~= class(print)
        """);

    [Fact]
    public void Every_delegate_type_in_an_exposed_signature_has_a_global_constructor()
    {
        Lua("named = {}");
        foreach (var path in ScriptCatalog.Paths)
            Lua($"named[find('{path}') or false] = true");

        var delegates = new[] { typeof(GameObject), typeof(GameRoot), typeof(ScriptState) }
            .SelectMany(static type => type.Assembly.GetTypes())
            .SelectMany(static type => type.GetMembers(BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static))
            .Where(static member => member.IsDefined(typeof(ScriptMemberAttribute)))
            .SelectMany(TypesIn)
            .Where(static type => type.IsSubclassOf(typeof(MulticastDelegate)) && !type.ContainsGenericParameters)
            .ToHashSet();

        Assert.Contains(typeof(Action<Gesture>), delegates);
        AssertAll(delegates.Select(static type => type.ToString()), static name => $"""
            local isKnown, class = pcall(reflect, "{name}")
            return isKnown and named[class] and typeof(class(print)) == class
            """);
    }

    [Fact]
    public void Rare_engine_classes_appear_when_they_are_first_required() => AssertAll(Preloads, static name => $"""
        local wasAbsent = Engine.{name} == nil
        local class = require("Engine.{name}")
        return wasAbsent and isClass(class) and Engine.{name} == class and require("Engine.{name}") == class
        """);

    [Fact]
    public void An_object_works_before_its_class_is_required_and_belongs_to_it_afterwards()
    {
        State["box"] = new GameObject("crate").AddComponent<BoxCollider>();
        Lua("""
            box.Size = Vector3(1, 2, 3)
            assert(Engine.BoxCollider == nil)
            local class = require("Engine.BoxCollider")
            assert(Engine.BoxCollider == class and typeof(box) == class)
            assert(box:GetComponent(class).Size.y == 2)
            """);
    }

    [Fact]
    public void A_singleton_accessor_gives_the_instance_that_the_client_uses()
    {
        (string Name, object Instance)[] singletons =
        [
            ("FontTextureReBuild", FontTextureReBuild.Instance),
            ("OverrideOrderGroupMgr", OverrideOrderGroupMgr.Instance),
            ("Brennik_TexturePool", TexturePool.Instance),
            ("RuntimeGUIMgr", RuntimeGUIMgr.Instance),
            ("MaterialMgr", MaterialMgr.Instance),
        ];
        foreach (var (name, instance) in singletons)
        {
            Assert.Same(instance, Lua($"return Brennik.Singleton_{name}.Instance"));
            Assert.Contains("Singleton", (string)Lua($"return tostring(Brennik.Singleton_{name}.New())")!);
        }
    }

    [Fact]
    public void Two_follower_classes_share_a_name_and_the_second_gets_it()
    {
        Assert.IsType<global::UIFollowTarget>(Lua("return Engine.GameObject.New('label'):AddComponent(UIFollowTarget)"));
        Assert.NotNull(Lua("return reflect('Brennik.UIFollowTarget').CalculateScreenPosition"));
    }

    [Fact]
    public void The_standard_library_module_handles_files_lists_and_addresses()
    {
        State["folder"] = User + "/notes";
        Assert.Equal("a.txt 1 hello a%20b%26 false", Lua("""
            local IO = Std.IO
            IO.Directory.CreateDirectory(folder .. "/old")
            IO.File.WriteAllText(folder .. "/old/a.txt", "hello")
            local found = IO.Directory.GetFiles(folder, "*.txt", IO.SearchOption.AllDirectories)
            local texts = Std.Collections.List_string.New()
            texts:Add(IO.File.ReadAllText(found[0]))
            IO.Directory.Delete(folder, true)
            Std.GC.Collect()
            return table.concat({ IO.Path.GetFileName(found[0]), #texts, texts[0], Std.Uri.EscapeDataString("a b&"), tostring(IO.File.Exists(found[0])) }, " ")
            """));
    }

    [Theory]
    [InlineData("caf\\233\\0", "caf\\233\\0")]
    [InlineData("\\239\\187\\191notes", "notes")]
    [InlineData("\\255\\254n\\0\\233\\0", "n\\195\\169")]
    public void A_file_gives_back_the_string_that_was_written_without_a_byte_order_mark(string written, string read)
    {
        State["path"] = User + "/notes.txt";
        Lua($"""
            Std.IO.File.WriteAllText(path, "{written}")
            assert(Std.IO.File.ReadAllText(path) == "{read}")
            """);
    }

    [Fact]
    public void A_constructed_delegate_passes_its_owner_first_and_unsubscribes_by_equality()
    {
        Lua("""
            screen = { clicks = 0 }
            function screen:OnClick() self.clicks = self.clicks + 1 end
            local click = Engine.GameObject.New("ok"):AddComponent(Engine.UI.Button).Click
            click:Add(Std.Action(screen.OnClick, screen))
            click:Invoke()
            click:Remove(Std.Action(screen.OnClick, screen))
            click:Invoke()
            """);
        Assert.Equal(1.0, Lua("return screen.clicks"));
    }

    [Fact]
    public void Engine_objects_have_a_name_variable_that_follows_every_rename()
    {
        var gate = (GameObject)Lua("gate = Engine.GameObject.New('gate'); gate.name = gate.name .. '-east'; return gate")!;
        Assert.Equal("gate-east", gate.Name);

        gate.Name = "door";
        Assert.Equal("door", Lua("return gate.Transform.name"));
    }

    [Fact]
    public void Calls_that_only_other_builds_act_on_are_accepted_and_find_nothing() => Lua("""
        local loose, object = EditorResourceMgr, Engine.GameObject.New("model")
        assert(not loose.IsExistsAsset("props", "gate") and loose.LoadGameObject("props", "gate") == nil)
        assert(not loose.LoadLevelSync("maps", "town", 0) and loose.IsCanLoadAssetInGameObj(object, "props", "gate"))
        LuaProfile.AddProfileBeginSample("update")
        LuaProfile.AddProfileEndSample()
        local effect = object:AddComponent(ActorAttachEffect)
        effect:PlayEffect()
        effect:StopEffect()
        local nodes = object:AddComponent(NodePrefabList)
        nodes.nodeList = { NodePrefabElement.New(Engine.GameObject.New("node")) }
        nodes:InstantiateAllNodeInEditor()
        assert(nodes.nodeList[0].prefab.name == "node" and object.Transform.ChildCount == 0)
        assert(object:AddComponent(SrpEngine.IGameObjectAttach).attachPrefab == nil)
        """);

    [Fact]
    public void What_a_games_tables_lack_ends_no_function()
    {
        Lua("""
            local row, object, heard = {}, Engine.GameObject.New("model"), 0
            local function hear() heard = heard + 1 end
            local actor, client, icon = object:AddComponent(ActorController), NetClient.New(), UIVariable.New()
            actor:PlayHurt(row.action, hear)
            actor:PlayHurtShow(row.action, nil, nil, hear)
            actor:PlayProjectile(row.action, nil, nil, hear)
            assert(heard == 3)
            icon:SetAsset("props", "gate")
            icon:SetAsset(row.bundle, row.asset)
            assert(icon:GetAsset().IsEmpty and I18N.GetString(row.text) == nil and I18N.GetString(row.text, 5) == nil)
            client:UnlistenMessage(row.handle)
            client:UnlistenDisconnect()
            I18N.UnlistenLanguageChanged(row.handle)
            Scheduler.RemoveFrameListener(row.handle)
            object:AddComponent(UIDrag):UnListenDropCallback(row.handle)
            local button = object:AddComponent(Engine.UI.Button)
            button:AddClickListener(hear)
            button:AddClickListener(row.clicked)
            button:OnSubmit(nil)
            assert(heard == 3)
            object:AddComponent(UIJoystick):AddDragEndListener(row.moved)
            object:AddComponent(UIDrag):ListenDropCallback(row.dropped)
            object:AddComponent(EventTriggerListener):AddPointerClickListener(row.clicked)
            local toggle = Engine.GameObject.New("toggle"):AddComponent(Engine.UI.Toggle)
            toggle:AddValueChangedListener(row.changed)
            toggle:AddValueChangedListener(hear)
            toggle.IsOn = not toggle.IsOn
            assert(heard == 4)
            object.Transform:SetParent()
            assert(not object.Transform:IsChildOf(row.parent) and object.Transform:FindByName(row.bone) == nil)
            object:AddComponent(Engine.Animator):SetTrigger(row.trigger)
            assert(LuaUInt64.ToDouble(LuaUInt64.FromString(row.id)) == 0 and not UtilHost.SaveScreenshot(row.texture, "a.jpg"))
            assert(Std.Uri.EscapeDataString(row.guild) == "")
            UtilHost.DeleteFile(row.file)
            GameRoot.AddLuaWarning(row.note, row.level)
            Log.Info(row.message)
            """);
    }

    [Theory]
    [InlineData("UI.Slider", "Value", "0 / 0", "0")]
    [InlineData("UI.Slider", "Value", "5 / 0", "1")]
    [InlineData("UI.Image", "FillAmount", "0 / 0", "0")]
    [InlineData("UI.Image", "FillAmount", "5 / 0", "1")]
    [InlineData("CanvasGroup", "Alpha", "0 / 0", "0")]
    [InlineData("RectTransform", "SizeDelta", "Vector2.New(0 / 0, 5)", "Vector2(0, 5)")]
    [InlineData("RectTransform", "AnchorMax", "Vector2.New(5 / 0, 1)", "Vector2(0, 1)")]
    [InlineData("RectTransform", "LocalScale", "Vector3.New(0 / 0, 1, 1)", "Vector3(0, 1, 1)")]
    public void What_shows_a_division_by_zero_is_empty_or_full_and_never_lost(string type, string name, string value, string expected) =>
        Assert.Equal(expected, Lua($"local w = Engine.GameObject.New('w'):GetOrAddComponent(Engine.{type}) w.{name} = {value} return tostring(w.{name})"));

    private static string[] Listed(string file) => File.ReadAllLines(Path.Join(AppContext.BaseDirectory, "Host", file));

    /// <summary>Runs a check for each name, and fails with all the names for which it doesn't return true.</summary>
    private void AssertAll(IEnumerable<string> names, Func<string, string> check)
    {
        Assert.NotEmpty(names);
        var failed = names.Where(name => Lua(check(name)) is not true).ToArray();
        Assert.True(failed.Length == 0, "Missing: " + string.Join(' ', failed));
    }

    private static IEnumerable<Type> TypesIn(MemberInfo member) => member switch
    {
        MethodInfo method => [method.ReturnType, .. method.GetParameters().Select(static parameter => parameter.ParameterType)],
        ConstructorInfo constructor => constructor.GetParameters().Select(static parameter => parameter.ParameterType),
        PropertyInfo property => [property.PropertyType],
        FieldInfo field => [field.FieldType],
        EventInfo handler => [handler.EventHandlerType!],
        _ => [],
    };
}
