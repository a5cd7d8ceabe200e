/*
 * Loads figures from the built content through ModelLoader and checks what arrives: callbacks,
 * meshes, materials, bones, animations and the physics of a cloak. Tests about loading itself use
 * RequestModel and step the client on their own, since they care about what happens in between.
 * Most others get a finished figure from FigureStudio.LoadFigure and inspect it at once. A figure
 * consists of a dummy, which carries the animator, and a model whose parts hang on named points.
 * FindPart looks these parts up through the points of the dummy.
 */
namespace Korvo.Tests.Models;

using System.Numerics;
using Korvo.Battle;
using Korvo.ContentBuilder.Models;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Models;
using static FigureStudio;

[Collection(nameof(SingleClientCollection))]
public sealed class ModelLoadingTests : FigureFixture
{
    /// <summary>
    /// A part that was loaded for a figure that no longer exists would be left as a root of the
    /// scene. Zero means that every such part was attached or removed.
    /// </summary>
    static int LooseParts =>
        Scenes.Active.Roots.Count(root =>
            root.GetComponent<ChildModelData>() != null || root.GetComponent<ParentModelData>() != null
        );

    /// <summary>
    /// The renderer of a slot is registered as a point, such as RndWeapon for the weapon. The
    /// result is null if the figure has no such point.
    /// </summary>
    static MeshRenderer FindPart(DummyLoader figure, Slot slot) =>
        figure.DummyObject.GetComponent<ParentModelData>().GetPoint("Rnd" + slot)?.GetComponent<MeshRenderer>();

    static float GetMorphWeight(MeshRenderer part, string name) => part.GetMorphWeight(part.Mesh.FindMorphIndex(name));

    /// <summary>
    /// Returns before the model is loaded. The list keeps growing while the caller steps the
    /// client, so its content at a given frame shows how far the load has come, and its order shows
    /// which callback was first.
    /// </summary>
    List<string> RequestModel(
        ModelType type,
        string model,
        out DummyLoader loader,
        InstantiationParameters place = default
    )
    {
        var calls = new List<string>();
        loader = Pair.GetService<ModelLoader>()
            .GetModel(
                type,
                "",
                model,
                place,
                _ => calls.Add("model"),
                _ => calls.Add("dummy"),
                () => calls.Add("error")
            );
        return calls;
    }

    [Fact]
    public void The_dummy_of_each_model_type_loads_and_animates_a_model()
    {
        // All other values are taken from the enum, so a new model type fails here until it has a
        // dummy.
        ModelType[] withoutDummy = [ModelType._null_, ModelType.Profile];
        foreach (var type in Enum.GetValues<ModelType>().Except(withoutDummy))
        {
            var calls = RequestModel(type, FigureStudio.CreateModelString("hero_1", CreateItem(Bow)), out var loader);
            Pair.Step(10);
            // The dummy only exists after the first steps, and the controller needs some more
            // after Initialize.
            loader.DummyObject.GetComponent<AnimatorControllerLoader>().Initialize();
            Pair.Step(5);
            Assert.Equal(["dummy", "model"], calls);
            // Only the start of the name is compared, because a type can have its own variant,
            // such as the _battle controllers.
            Assert.StartsWith("moves_bow", loader.DummyObject.GetComponent<Animator>().Controller.Name);

            // The labyrinth has its own shader.
            bool isForLabyrinth = $"{type}".StartsWith("Labyrinth");
            // Comparing two booleans checks both directions: labyrinth types must use the shader,
            // and the others must not.
            Assert.Equal(isForLabyrinth, loader.UsedRenderers[0].SharedMaterial.Shader.Name.Contains("Labyrinth"));
            loader.ReleaseModel();
        }
        Assert.Empty(Errors);
        Assert.Equal(0, LooseParts);
    }

    [Fact]
    public void A_figure_that_was_never_visible_leaves_no_subscription()
    {
        // The parent is inactive from the start, so the figure is loaded and destroyed without
        // ever being active in the scene.
        var hidden = new SceneObject("window");
        hidden.SetActive(false);
        string model = FigureStudio.CreateModelString("hero_1", CreateItem(Bow));
        RequestModel(ModelType.Avatar, model, out var loader, new(hidden.Transform));
        Pair.Step(10);
        var animations = loader.DummyObject.GetComponent<AnimatorControllerLoader>();
        animations.Initialize();
        hidden.Destroy();
        Pair.Step();

        // A subscriber would read its link from the new settings.
        var link = animations.LinkSetting;
        // Without this check, the comparison below would also pass if no link had ever been set.
        Assert.NotNull(link);
        Scenes.Active.Container.Resolve<SpecialReactiveProperty<AnimatorLinkSettings>>().Value = new();
        Assert.Same(link, animations.LinkSetting);
    }

    [Fact]
    public void Every_fighter_has_all_animations_that_battles_and_screens_need()
    {
        string[] parameters =
        [
            "Walk",
            "Push",
            "Stun",
            "Jump",
            "JumpFinished",
            "Idle",
            "Victory",
            "Death",
            "steadfastness",
            "crossbow_shield_start",
            "Pull_Finish",
            "Attack",
            "Shoot",
            "Cast",
            "Hit",
            "WalkAnimationSpeed",
            "PushSpeed",
            "AttackAnimationSpeed",
            "IdleOffset",
            "WalkOffset",
        ];
        // Weapons and mobs can share a controller, so duplicates are removed before loading.
        var links = Scenes.Active.Container.Resolve<SpecialReactiveProperty<AnimatorLinkSettings>>().Value;
        var addresses = links
            .WeaponLinks.Concat<BaseLinkSettings>(links.MobLinks)
            .SelectMany(link => link.GetAllAssetReferences("Female"))
            .Distinct();
        // The query is lazy: each controller is requested when the loop reaches it, and awaited
        // before the next.
        foreach (var handle in addresses.Select(address => ContentSystem.Load<AnimatorController>(address.AssetId)))
        {
            Pair.WaitUntil(() => handle.IsDone, "the controller");
            var moves = handle.Result;
            // Single also fails if a controller has no state for the trigger, or more than one.
            string[] Events(string state) =>
                [.. moves.States.Single(x => x.Trigger == state).Clip.Events.Select(x => x.Method)];
            // A parameter may be a trigger or a float. Whatever is left after removing both kinds
            // is missing from the controller.
            Assert.Empty(parameters.Except(moves.Triggers).Except(moves.Floats.Keys));
            // One of the two signals is enough, as an attack either hits or shoots.
            Assert.True(
                Events("Attack").Intersect(["AnimationHitSignal", "AnimationShotSignal"]).Any(),
                $"No attack of {moves} has a hit event."
            );
            // A jump is split into two clips, and each must send its own signal: the start in the
            // first, the end in the second.
            Assert.Contains("JumpStartSignal", Events("Jump"));
            Assert.Contains("JumpEndSignal", Events("JumpFinished"));
        }
    }

    [Fact]
    public void Heroes_keep_their_build_and_skin_in_any_armour_and_gear_shows_rarity()
    {
        var look = SampleFigures.Looks.All.Where(x => x is { Kind: LookKind.Hero, IsWoman: true }).MinBy(x => x.Skin.R);
        var figure = FigureStudio.LoadFigure(
            FigureStudio.CreateModelString(look.Id, CreateItem(Armour, Rarity.Epic), CreateItem(Sword)),
            isWoman: true
        );
        var armour = FindPart(figure, Slot.Armor);

        // The lossy scale includes all parents, so the size of the whole figure and that of the
        // head are multiplied. A size of 1.1 and a head of 0.9 would give 0.99.
        Assert.Equal(
            look.Proportions.Size * look.Proportions.Head,
            figure.DummyObject.FindDescendant("Head").Transform.LossyScale.Y,
            0.001
        );
        // SkinTint counts from one and the list of tints from zero. The skin is read from the
        // armour because its mesh also contains the visible skin.
        Assert.InRange(
            Vector3.Distance(
                look.Skin.ToVector(),
                armour.Mesh.Tints[PartModel.SkinTint - 1].GetColor(armour.SharedMaterials)
            ),
            0,
            0.01f
        );
        // Morph weights go up to 100 here, so the armour has taken the woman's shape completely.
        Assert.Equal(100, GetMorphWeight(armour, FigureKit.Woman));
        Assert.Equal(
            ["_RARE_MODE", "_RARE_TYPE_VRA"],
            armour.SharedMaterial.Keywords.Where(x => x.StartsWith("_RARE")).Order()
        );
        // The sword was created without a rarity, so the effect of the epic armour must not spread
        // to it.
        Assert.False(FindPart(figure, Slot.Weapon).SharedMaterial.IsKeywordEnabled("_RARE_MODE"));
        Assert.True(
            FindPart(figure, Slot.Weapon)
                .Transform.IsChildOf(figure.DummyObject.FindDescendant("RightHandWeapon").Transform)
        );
    }

    [Fact]
    public void A_unit_is_shown_with_its_transmog_dye_pattern_and_skin()
    {
        // The shield has a transmog, a pattern and a dye at once, and all three must be visible
        // together. The cloak is not an item of its own but comes from a skin of the armour.
        var figure = FigureStudio.LoadFigure(
            FigureStudio.CreateModelString(
                "hero_5",
                new BattleVisualDto
                {
                    ModelVisualId = Shield,
                    TransmogVisualId = "arm_shield_03",
                    PatternId = "pattern_sun",
                    Dyes = [new() { DyeVisualId = "dye_night" }],
                },
                new()
                {
                    ModelVisualId = Armour,
                    Rarity = Rarity.Rare,
                    SkinsVisualIds = ["skin_cloak_royal"],
                    TransmogVisualId = "forgotten",
                }
            )
        );
        var shield = FindPart(figure, Slot.Shield);

        Assert.StartsWith("arm_shield_03", shield.Mesh.Name);
        // The expected colour is read from the configuration, so the test still holds when the dye
        // gets other colours.
        Assert.Equal(
            BuiltContent
                .ClientConfigs.DyesConfig.Dyes.Find(x => x.VisualId == "dye_night")
                .ColorSets[0]
                .ColorDatas[0]
                .Color1,
            shield.SharedMaterial.GetColor("_ColorA")
        );
        Assert.NotNull(shield.SharedMaterial.GetTexture("_HeraldicTextureB"));
        // The cloak has no rarity itself and shows that of the armour it belongs to.
        Assert.True(FindPart(figure, Slot.Cloak).SharedMaterial.IsKeywordEnabled("_RARE_TYPE_RAR"));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Parts are separated by @, and each can have settings after a semicolon. Unknown parts are
    /// dropped, a part given twice appears once, and an object without model data stays visible but
    /// is logged. Without a body, the knight takes its place and still gets the sword, but not the
    /// head of hero_5.
    /// </summary>
    [Theory]
    [InlineData("hmn@hero_5_armor@no_such_part@broken;s:x", "hero_5_armor", "Can't load model some part.")]
    [InlineData(
        "hmn@hero_5_armor@item_chest",
        "hero_5_armor item_chest",
        "does not have ParentModelData or ChildModelData item_chest"
    )]
    [InlineData("hmn@hero_5_armor@hero_5_armor", "hero_5_armor", null)]
    [InlineData("hmn", "chr_mob_mysterious_knight", "Can't find Parent model.")]
    [InlineData(
        "hmn@hero_5_head;pt:Head@" + Sword + "_weapon;pt:Weapon",
        "chr_mob_mysterious_knight " + Sword + "_weapon",
        "Can't find Parent model."
    )]
    public void Invalid_model_parts_are_logged_and_skipped(string model, string seen, string error)
    {
        var calls = RequestModel(ModelType.Avatar, model, out var loader);
        Pair.Step(20);
        // Even these strings end with a model and not with an error, because the knight is part of
        // this content.
        Assert.Equal(["dummy", "model"], calls);
        var meshes = loader
            .DummyObject.GetComponentsInChildren<MeshRenderer>(includeInactive: false)
            .Select(part => part.Mesh.Name);
        // The names are sorted, so the expected text does not depend on the order of the objects.
        Assert.Equal(seen, string.Join(' ', meshes.Select(name => name.Replace("_mesh", "")).Order()));
        if (error == null)
            Assert.Empty(Errors);
        else
            Assert.Contains(Errors, line => line.Contains(error));
    }

    [Fact]
    public void A_cancelled_model_load_leaves_no_objects_behind()
    {
        string model = FigureStudio.CreateModelString("hero_5", CreateItem(Sword, Rarity.Rare));
        // Cancelling after 0, 1 and 2 frames meets the load at different stages.
        for (int frames = 0; frames < 3; frames++)
        {
            var calls = RequestModel(ModelType.Avatar, model, out var loader);
            var window = new SceneObject("Window");
            var callsInWindow = RequestModel(ModelType.Avatar, model, out _, new(window.Transform));
            Pair.Step(frames);
            // If a model were already complete here, the rest of the test would no longer be about
            // a cancelled load. The dummy may have arrived or not.
            Assert.All(calls.Concat(callsInWindow), call => Assert.Equal("dummy", call)); // Both are still loading.
            calls.Clear();
            callsInWindow.Clear();

            // A loader that was released on purpose calls nothing any more. A lost window is an error.
            loader.ReleaseModel();
            window.Destroy();
            // Gives the pending loads time to finish, since a part that arrives late is what could
            // be left behind.
            Pair.Step(10);
            Assert.Empty(calls);
            Assert.Equal(["error"], callsInWindow);
            Assert.Equal(0, LooseParts);
        }
    }

    [Fact]
    public void A_reused_unit_has_the_right_size_and_the_animations_of_its_weapon()
    {
        // The dummy is created by hand and goes through both rounds of the loop, with OnSpawned
        // and OnDespawned around each use.
        var made = ContentSystem.Instantiate("DummyUnit_battle", default);
        Pair.WaitUntil(() => made.IsDone, "the dummy");
        var dummy = made.Result.GetComponent<DummyBattleUnitController>();
        var points = made.Result.GetComponent<BattleParentModelData>();
        var top = points.TopPointPositioned;
        // Taken before the first model is added. After each round the renderers must be exactly
        // these again, so nothing of a model stays on the dummy.
        var rings = dummy.Object.GetComponentsInChildren<Renderer>().ToArray();

        var weapons = new[] { (Sword, "moves_sword", 1.5f), ("wpn_staff_mage_01", "moves_staff", 1) };
        foreach (var (weapon, moves, scale) in weapons)
        {
            dummy.OnSpawned();
            var loader = Pair.GetService<ModelLoader>()
                .AddModelToDummy(
                    dummy.Object,
                    "",
                    FigureStudio.CreateModelString("hero_5", CreateItem(weapon)),
                    _ => { }
                );
            Pair.Step(10);
            // Read after the model is added but before Construct, which multiplies this scale by
            // that of the entity: by 1.5 for the sword and by 1 for the staff.
            float plain = dummy.Transform.LocalScale.X;
            dummy.Construct(new BattleEntity { Scale = scale });

            Assert.Equal(plain * scale, dummy.Transform.LocalScale.X, 0.001);
            Assert.Equal(moves + "_battle", dummy.GetComponent<Animator>().Controller.Name);
            // The size of the figure applies to every weapon except staffs.
            float weaponScale = FindPart(loader, Slot.Weapon)
                .Object.GetComponentInParent<ChildModelData>()
                .Transform.LocalScale.X;
            // The sword must have a scale other than 1 and the staff exactly 1. This relies on
            // hero_5 not having the size 1.
            Assert.Equal(weapon != Sword, weaponScale == 1);
            // With a model, the top point is at a plausible height above the ground. Despawning
            // moves it down to -20.
            Assert.InRange(top.Position.Y, 1.5f, 4);

            dummy.OnDespawned();
            Assert.Equal(rings, dummy.Object.GetComponentsInChildren<Renderer>());
            Assert.Equal(new(0, -20, 0), top.Position);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_weapon_can_be_sheathed_and_drawn_again()
    {
        var figure = FigureStudio.LoadFigure(FigureStudio.CreateModelString("hero_5", CreateItem(Sword)));
        var dummy = figure.DummyObject.GetComponent<DummyController>();
        // The renderer is below the object that gets attached, so the part is looked up among its
        // parents.
        var sword = FindPart(figure, Slot.Weapon).Object.GetComponentInParent<ChildModelData>();

        // The figure has no such point, so the sword stays in the hand.
        sword.altBindPoint = "Nowhere";
        dummy.UpdateToAltPoint();
        Assert.Equal("RightHandWeapon", sword.Transform.Parent.Name);

        // The point is read again at each update, so the same sword can now move to the hips.
        sword.altBindPoint = "Hips";
        dummy.UpdateToAltPoint();
        Assert.Equal("Hips", sword.Transform.Parent.Name);

        dummy.UpdateToMainPoint();
        Assert.Equal("RightHandWeapon", sword.Transform.Parent.Name);
        // The position is relative to the new parent. Zero means that no offset from the hips was
        // carried along to the hand.
        Assert.Equal(Vector3.Zero, sword.Transform.LocalPosition);
    }

    [Fact]
    public void A_point_added_to_a_model_also_belongs_to_its_dummy()
    {
        var figure = FigureStudio.LoadFigure(FigureStudio.CreateModelString("hero_5"));
        var hand = figure.DummyObject.FindDescendant("RightHandWeapon").Transform;

        // The point is added to the model but read from the dummy, which are separate objects.
        figure.ModelObject.GetComponent<ParentModelData>().AddPoint("Glove", hand);
        Assert.Same(hand, figure.DummyObject.GetComponent<ParentModelData>().GetPoint("Glove"));
        Assert.Empty(Errors);
    }

    /// <summary>Some parts have another place on a woman's body: a child of the usual point.</summary>
    [Fact]
    public void The_attachment_point_for_women_is_created_when_it_is_first_needed()
    {
        var figure = FigureStudio.LoadFigure(FigureStudio.CreateModelString("hero_5"));
        var hand = figure.DummyObject.FindDescendant("RightHandWeapon").Transform;
        // UseChildren only allows a child point. None is created until someone asks for it.
        figure.ModelObject.GetComponent<ParentModelData>().AddPoint("Glove", hand, new() { UseChildren = true });
        Assert.Empty(hand.Children);

        var points = figure.DummyObject.GetComponent<ParentModelData>(); // It shares the points of its model.

        var pointForWomen = points.GetPoint("Glove", isNeedGetChildPoint: true);
        Assert.Equal("RightHandWeapon_child", pointForWomen.Name);
        Assert.Same(pointForWomen, Assert.Single(hand.Children));
        // The second request must return the child that already exists, or the hand would gain
        // another one each time.
        Assert.Same(pointForWomen, points.GetPoint("Glove", isNeedGetChildPoint: true));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_point_can_belong_to_one_bone_and_follow_another()
    {
        var figure = FigureStudio.LoadFigure(FigureStudio.CreateModelString("hero_5"));
        var hand = figure.DummyObject.FindDescendant("RightHandWeapon").Transform;
        var points = figure.DummyObject.GetComponent<ParentModelData>();

        // At first, the point is the hand itself, with a child for women. The fixer replaces it by a copy that belongs
        // to the hips.
        points.AddPoint("Glove", hand, new() { UseChildren = true });
        // This request also creates the child, so the fixer has to deal with a point that is
        // already in use.
        Assert.Same(hand, points.GetPoint("Glove", isNeedGetChildPoint: true).Parent);
        figure
            .DummyObject.AddComponent<WeaponPointsFixer>()
            .LinkBoneIfNeed(targetBone: "RightHandWeapon", parentBone: "Hips", newPointName: "Glove");
        // Has to be read again after the fixer has run, because the name now leads to the copy and
        // no longer to the hand.
        var copy = points.GetPoint("Glove");
        Assert.Equal("Hips", copy.Parent.Name);

        figure.DummyObject.GetComponent<Animator>().Enabled = false; // It would move the hand back.
        // The copy is below the hips and would not move along by itself, so the fixer has to carry
        // it. World positions are compared as the two have different parents.
        hand.LocalPosition += Vector3.One;
        Pair.Step(2);
        Assert.InRange(Vector3.Distance(hand.Position, copy.Position), 0, 0.001f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_cloak_trails_behind_a_runner_and_never_enters_the_body()
    {
        var figure = FigureStudio.LoadFigure(
            FigureStudio.CreateModelString(
                "hero_5",
                new BattleVisualDto { ModelVisualId = Armour, SkinsVisualIds = ["skin_cloak_royal"] }
            )
        );
        var body = figure.DummyObject.Transform;
        var cloak = FindPart(figure, Slot.Cloak).Object.GetComponentInParent<SoftBone>();
        // The last transform below the root is the end of the chain, which moves the most.
        var hem = cloak.Roots[0].Object.GetComponentsInChildren<Transform>()[^1];
        // Moves the body along its forward axis for 60 frames and returns where the hem ends up,
        // in the space of the body. Negative values are behind it. At speed 3 each frame adds
        // 0.06, or 3.6 in all. The body is not moved back, so the calls build on each other.
        float MeasureHem(float speed)
        {
            for (int i = 0; i < 60; i++)
            {
                body.Position += Vector3.UnitZ * speed / 50;
                Pair.Step();
            }
            return body.ToLocal(hem.Position).Z;
        }

        MeasureHem(0); // The cloak falls into place first.
        float atRest = MeasureHem(0);
        // While he runs forwards, the hem must trail at least 0.1 further back than at rest, but
        // by no more than 1 from the body.
        Assert.InRange(MeasureHem(3), -1, atRest - 0.1f);

        // Even if he runs backwards, the hem stays behind his legs.
        const float BackOfLegs = -0.12f;
        // Running backwards pushes the cloak towards the legs. The upper limit is their back, and
        // the lower one allows the hem to be only 0.05 further out than at rest.
        Assert.InRange(MeasureHem(-6), atRest - 0.05f, BackOfLegs);

        MeasureHem(0);
        // The first call lets the cloak settle after the run, and the second measures it. Cloth
        // does not return to exactly the same place, hence the wide tolerance.
        Assert.Equal(atRest, MeasureHem(0), 0.08);
        // The ray starts 3 in front of the body at a height of 1 and runs 10 backwards, through
        // both the body and the cloak.
        Assert.False(
            Physics.Raycast(new(body.Position + new Vector3(0, 1, 3), -Vector3.UnitZ), 10, out _),
            "Its colliders must not take taps."
        );
    }
}
