/*
 * Writes two models and an animation file to a temporary folder, points the global content system
 * at it and instantiates them in a running game. The constructor replaces global services and
 * Dispose puts them back, so the tests depend on both being run around each of them. Loading goes
 * through Wait, which steps the game until the handle is done.
 */
namespace Korvo.Tests.Engine.World;

using Korvo.Battle.BattleUnit;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>Uses models from the content builder in windows and scenes.</summary>
public sealed class ModelTemplateTests : IDisposable
{
    readonly Game _game = new();
    readonly IWorkQueue _lane = AsyncServices.Content;
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-models").FullName;

    public ModelTemplateTests()
    {
        // The block closes the file before the content system opens it.
        using (var file = File.Create(Path.Combine(_folder, "hero_5" + Model.Extension)))
            ModelFile.Write(SampleFigures.CreateModel("hero_5"), file);
        using (var file = File.Create(Path.Combine(_folder, "item_sword" + Model.Extension)))
            ModelFile.Write(ModelCatalog.CreateModel("item_sword"), file);
        var output = new ContentBuilder.ContentOutput();
        string moves = Path.Combine(ContentBuilder.Program.FindContentFolder(), "models/clips/figure.anim");
        new AnimationsStep().Build([new("models/clips/figure.anim", moves)], output);
        // The builder's key has no "clips" in it. Stored directly in the folder, the file can be
        // loaded as "figure".
        File.WriteAllBytes(Path.Combine(_folder, "figure.anim"), output.Files["models/figure.anim"]);
        AsyncServices.Content = new InlineWorkQueue();
        ContentSystem.Provider = new FolderProvider(_folder);
        ContentSystem.AddLoader(new TemplateLoader(new ComponentTypes(typeof(WalkOffsetInfo).Assembly)));
    }

    public void Dispose()
    {
        ContentSystem.ResetToDefaults();
        AsyncServices.Content = _lane;
        _game.Dispose();
        Directory.Delete(_folder, true);
    }

    T Wait<T>(ContentHandle<T> handle)
        where T : class
    {
        // Ten steps of 0.02 seconds are the limit, so a stuck load cannot hang the test. The
        // exception is checked before the result, to show why a load failed.
        for (int i = 0; i < 10 && !handle.IsDone; i++)
            _game.Step(TimeSpan.FromSeconds(0.02));
        Assert.Null(handle.Exception);
        return handle.Result;
    }

    [Fact]
    public void A_template_can_contain_a_model_and_refer_to_its_nodes()
    {
        File.WriteAllText(
            Path.Combine(_folder, "Guard.xml"),
            """
            <hero_5 is="Walker" way="RightHandWeapon" at="1 2 3">
              <item_sword at="0 1 0"/>
            </hero_5>
            """
        );
        InstantiationParameters asInTemplate = default;

        var guard = Wait(ContentSystem.Instantiate("Guard", asInTemplate));

        // The text in the "way" attribute has become a reference to the node of that name inside
        // the new hero.
        Assert.Same(guard.FindDescendant("RightHandWeapon").Transform, guard.GetComponent<Walker>().Way);
        Assert.Equal(
            SampleFigures.CreateModel("hero_5").Meshes[0].Bones,
            guard.GetComponentInChildren<MeshRenderer>().Bones.Select(b => b.Name)
        );
        // The sword's position is relative to the hero: 0 1 0 below 1 2 3 gives 1 3 3.
        Assert.Equal(new(1, 2 + 1, 3), guard.FindDescendant("item_sword").Transform.Position);
    }

    [Fact]
    public void A_model_can_be_instantiated_by_address_and_animated()
    {
        var mage = Wait(ContentSystem.Instantiate("hero_5", default));
        var animator = mage.AddComponent<Animator>();
        animator.Controller = Wait(ContentSystem.Load<AnimatorController>("figure"));
        var arm = mage.FindDescendant("ArmR").Transform;
        // A step without time comes before the first reading, so that a mere first pose is not
        // mistaken for the attack.
        _game.Step(TimeSpan.Zero);
        var before = arm.LocalRotation;

        animator.SetTrigger("Attack");
        // 16 steps of 0.02 seconds are 0.32 seconds, during which the attack must not have ended.
        for (int i = 0; i < 16; i++)
            _game.Step(TimeSpan.FromSeconds(0.02));

        Assert.True(animator.IsInState("Attack"));
        Assert.NotEqual(before, arm.LocalRotation);
    }
}
