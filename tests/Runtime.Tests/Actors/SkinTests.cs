using System.Numerics;
using Game;
using static Runtime.Tests.Actors.ActorModels;

namespace Runtime.Tests.Actors;

public sealed class SkinTests : RuntimeTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_swapped_part_follows_the_wearers_bones_and_its_own_material_is_untouched(int quality)
    {
        var hero = SkinnedActor("Hero(Clone)", "BodyHair", "Hips", "Spine", "Head");
        var wig = SkinnedActor("Wig", "Hair", "Feather", "Head");
        var item = wig.GetRenderList()[0];
        item.uiMatrial!.MainTexture = Texture2D.Red;
        wig.GameObject.SetActive(false);
        hero.SetMaterialQuality(quality);
        var changer = hero.GameObject.AddComponent<ChangeSkin>();
        changer.ChangeFace(wig);
        changer.ChangeHair(wig);

        var skin = hero.GetSkinnedMeshRenderers()[0];
        hero.Transform.Find("Hips/Spine/Head")!.LocalPosition = Vector3.UnitY;
        Assert.Same(wig.GetSkinnedMeshRenderers()[0].SharedMesh, skin.SharedMesh);
        Assert.Equal(Vector3.UnitY, skin.BakedVertices()[0]);
        Assert.Equal(quality == 1, skin.SharedMaterial!.MainTexture == Texture2D.Red);
        Assert.Equal((2100, 2000, 2000), (skin.SharedMaterial.RenderQueue, item.normalMatrial!.RenderQueue, item.uiMatrial.RenderQueue));

        hero.SetRenderOverrideMaterial(RoleMaterial());
        hero.SetRenderOverrideMaterial(null);
        Assert.Equal(2100, skin.SharedMaterial.RenderQueue);
    }

    [Fact]
    public void An_outfit_can_be_copied_again_after_its_wearer_has_changed()
    {
        var (hero, friend) = (SkinnedActor("Hero", "Body", "Hips", "Head"), SkinnedActor("Friend", "Body", "Hips", "Head"));
        var (copier, changer) = (hero.GameObject.AddComponent<ChangeSkin>(), friend.GameObject.AddComponent<ChangeSkin>());
        copier.ChangeBody(friend);
        changer.ChangeBody(SkinnedActor("Robe", "Body", "Head", "Hips"));
        copier.ChangeBody(friend);
        Assert.Equal(["Head", "Hips"], hero.GetSkinnedMeshRenderers()[0].Bones[..2].Select(static bone => bone!.Name));
        Assert.Same(hero.Transform, hero.GetSkinnedMeshRenderers()[0].Bones[0]!.Root);
    }

    [Fact]
    public void A_part_without_a_skinned_mesh_is_refused_and_the_old_one_stays()
    {
        var hero = SkinnedActor("Hero", "Body", "Hips");
        hero.GameObject.AddComponent<ChangeSkin>().ChangeBody(CubeActor("Crate", RoleMaterial()));
        Assert.Contains("can't wear 'Crate'", Assert.Single(TakeErrors()));
        Assert.Equal(3, hero.GetSkinnedMeshRenderers()[0].SharedMesh!.VertexCount);
    }

    [Theory]
    [InlineData("FF0000", 1f, 0f, 0f, 1f)]
    [InlineData("FF00", 1f, 0f, 1f, 1f)]
    [InlineData("", 0f, 0f, 0f, 1f)]
    [InlineData("00ff 033zz", 0f, 1f, 0f, 0.2f)]
    public void Dye_colours_are_read_as_padded_hexadecimal(string hex, float r, float g, float b, float a)
    {
        var hero = SkinnedActor("Hero", "Body", "Hips");
        hero.First().SharedMaterial!.EnableKeyword("ENABLE_DYE");
        var changer = hero.GameObject.AddComponent<ChangeSkin>();
        changer.ChangePartColor(ChangeSkin.SkinType.Body, hex, "");
        Assert.Throws<FormatException>(() => changer.ChangePartColor(ChangeSkin.SkinType.Body, "123456", "red"));
        Assert.True(hero.First().SharedMaterial!.GetVector("_DyeMaskColor").IsNear(new Vector4(r, g, b, a)));
    }

    [Fact]
    public void An_attached_piece_is_bound_by_name_and_gets_its_own_bones_back()
    {
        var hero = SkinnedActor("Hero", "Body", "Hips", "Hand");
        var hand = hero.Transform.Find("Hips/Hand");
        var glove = SkinnedActor("Glove", "Mesh", "Hand", "Tassel");
        var skin = glove.GetSkinnedMeshRenderers()[0];
        var ownBones = skin.Bones;
        var point = Child(ownBones[0]!, "Glow").GameObject.AddComponent<GameObjectAttach>();
        glove.GameObject.AddComponent<AttachSkinObject>();
        var attach = hero.GameObject.AddComponent<AttachSkin>();
        attach.headBone = hand;

        attach.AttachMesh(glove.GameObject);
        Assert.Equal(["Can not find the bone: Tassel"], TakeErrors());
        Assert.Equal([hand, null, hand], [.. skin.Bones, skin.RootBone]);
        Assert.Same(hand, point.GetComponent<AttachTransform>()!.target);
        hand!.Position = new Vector3(7f, 0f, 0f);
        Frame.Run();
        Assert.True(point.Transform.Position.IsNear(hand.Position));
        attach.ClearMeshes(glove.GameObject);
        Frame.Run();
        Assert.Equal(ownBones, skin.Bones);
        Assert.True(point.Transform.LocalPosition.IsNear(Vector3.Zero));

        attach.AttachMesh(glove.GameObject);
        TakeErrors();
        Frame.Run();
        glove.GameObject.Free();
        glove.Transform.Position = Vector3.UnitZ;
        Frame.Run();
        Assert.Equal(ownBones, skin.Bones);
        Assert.True(point.Transform.LocalPosition.IsNear(Vector3.Zero));

        // A pooled model keeps on what it wears.
        attach.AttachMesh(glove.GameObject);
        TakeErrors();
        glove.Transform.SetParent(hero.Transform);
        hero.GameObject.Free();
        Assert.Equal([hand, null, hand], [.. skin.Bones, skin.RootBone]);
        glove.GameObject.Free();
        Assert.Equal(ownBones, skin.Bones);
    }

    [Fact]
    public void A_cut_scene_weapon_exists_only_while_its_component_is_enabled()
    {
        var hero = SkinnedActor("Hero", "Body", "Hips", "Hand");
        var attach = hero.GameObject.AddComponent<AttachSkin>();
        attach.Enabled = false;
        (attach.isCG, attach.AttachPrefab, attach.AttachRootBone) = (true, SkinnedActor("Sword", "Blade", "Hand").GameObject, hero.Transform.Find("Hips"));
        for (var round = 0; round < 2; round++)
        {
            attach.Enabled = true;
            var blade = GameObject.Find("Sword(Clone)")!.GetComponentInChildren<SkinnedMeshRenderer>()!;
            Assert.Equal((hero.Transform.Find("Hips/Hand"), attach.AttachRootBone), (blade.Bones[0], blade.RootBone));
            attach.Enabled = false;
            Frame.Run();
            Assert.True(blade.IsDestroyed);
        }
    }

    [Fact]
    public void Recolouring_a_part_leaves_shared_materials_alone()
    {
        var hero = SkinnedActor("Hero", "Body", "Hips");
        var (original, silk) = (hero.First().SharedMaterial!, RoleMaterial("QZSRP/Standard/QZRole_Pbr"));
        var changer = hero.GameObject.AddComponent<ChangeSkin>();
        changer.ChangeBodyColorByTex(Texture2D.Red);
        changer.ChangeBodyMat(silk);
        changer.ChangeBodyColorByTex(Texture2D.Red);
        Assert.Equal((silk.Shader, Texture2D.Red), (hero.First().SharedMaterial!.Shader, hero.First().SharedMaterial!.MainTexture));
        Assert.DoesNotContain(Texture2D.Red, new[] { original.MainTexture, silk.MainTexture });
    }

    [Fact]
    public void A_lower_level_takes_a_renderers_mesh_and_shared_materials_but_not_its_copies()
    {
        var hero = SkinnedActor("Hero", "Body", "Hips");
        var (full, low) = (hero.GetSkinnedMeshRenderers()[0], SkinnedActor("Far", "Body", "Hips").GetSkinnedMeshRenderers()[0]);
        var shared = full.SharedMaterial;
        MaterialMgr.Instance.GetClonedMaterials(full);
        var lowCopy = MaterialMgr.Instance.GetClonedMaterials(low)[0];

        hero.GameObject.AddComponent<ChangeSkin>().ChangeLOD(low, full, full.Bones);
        full.Bones[0]!.LocalPosition = Vector3.UnitY;
        Frame.Run();

        Assert.Same(shared, low.SharedMaterial);
        Assert.True(lowCopy == null);
        Assert.Equal(full.BakedVertices(), low.BakedVertices());
    }

    [Fact]
    public void Merged_parts_keep_their_bones_and_atlas_regions_when_others_lack_a_root_or_a_texture()
    {
        var skeleton = Child(Child(new GameObject("Root").Transform, "Hips"), "Head", Vector3.UnitY).Root;
        var binder = new SkinnedMeshBinder();
        Add("Hips", Solid("lost"), root: new GameObject("Tail").Transform);
        Add("Hips", null, root: null);
        Add("Head", Solid("hair"), root: null);
        Add("Hips", Solid("cloth"), root: null);
        binder.Bind(skeleton);
        var target = new GameObject("merged");
        binder.CombineSkinedMeshes(target);
        Assert.Contains("The bone Tail is not existed.", Assert.Single(TakeErrors()));

        var merged = target.GetComponent<SkinnedMeshRenderer>()!;
        skeleton.Find("Hips/Head")!.LocalPosition += Vector3.UnitZ;
        Assert.Equal([0f, 1f, 0f], merged.BakedVertices().Chunk(3).Select(static triangle => triangle[0].Z));

        // The cached atlas answers in the order of this call.
        TextureCombiner.Instance.Combine([Solid("cloth"), Solid("hair")], out var atlas, out var regions);
        Assert.Same(atlas, merged.SharedMaterial!.MainTexture);
        Assert.NotEqual(regions[0], regions[1]);
        TextureCombiner.Instance.Combine([Solid("hair"), Solid("cloth")], out _, out var swapped);
        Assert.Equal([regions[1], regions[0]], swapped);
        Assert.Equal([regions[1].Min, regions[0].Min], [merged.SharedMesh!.Uv[3], merged.SharedMesh.Uv[6]]);

        void Add(string bone, Texture2D? texture, Transform? root)
        {
            var skin = SkinnedActor("Part", "Mesh", bone).GetSkinnedMeshRenderers()[0];
            skin.SharedMaterial!.MainTexture = texture;
            binder.AddRenderer(skin, root);
        }

        static Texture2D Solid(string name) => new(4, 4) { Name = name };
    }
}
