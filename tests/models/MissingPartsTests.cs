/*
 * Checks how ModelLoader copes with parts that still have to be downloaded and with missing bodies
 * or dummies. The fixture builds a tiny set of content in which the body, the caps and one dummy
 * are under start, while the crowns and the cloak are not. Each test calls Load, which steps the
 * client and collects the callbacks in _calls, and then looks at the scene or at _log. The test
 * framework creates a new instance for each test, so _calls starts empty.
 */
namespace Korvo.Tests.Models;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Protocol;
using Korvo.Settings.Models;
using Korvo.Tests.Engine;

/// <summary>Figures whose content is not completely downloaded, and does not include a knight.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class MissingPartsTests : IDisposable
{
    /// <summary>
    /// The neck is 1 above the origin, and the child of the Head point is another 2 above the neck.
    /// </summary>
    const string Body = """
        <SpriteRenderer is="ParentModelData" at="0 0 0">
          <Set field="BindPoints">
            <Item PointName="Head" TransformPoint="neck"><Set field="AdditionalChildrenData" UseChildren="yes" Position="0 2 0"/></Item>
          </Set>
          <Object name="neck" at="0 1 0"/>
        </SpriteRenderer>
        """;
    const int NeckHeight = 1; // In Body, like the next one.
    const int WomensExtraHeight = 2;

    /// <summary>
    /// Every part hangs on the Head point, even the cloak, so the parts can only be told apart by
    /// name.
    /// </summary>
    const string Hat = """<SpriteRenderer is="ChildModelData" bindPoint="Head" at="0 0 0"/>""";

    readonly ContentFixture _fixture = new(
        "start/* Program\n* Tutorial",
        ("start/DummyUnit_avatar.xml", """<DummyController at="0 0 0"/>"""),
        ("start/body.xml", Body),
        ("start/cap.xml", Hat),
        ("start/cap_female.xml", Hat),
        ("crown.xml", Hat),
        ("crown_Female.xml", Hat),
        ("cloak.xml", Hat)
    );

    /// <summary>
    /// Only the caps have an AssetReference. They are also the parts that replace a missing crown.
    /// </summary>
    readonly ModelSettings _settings = Json.Read<ModelSettings>(
        """
        { PrefabGroups: [{ Prefabs: [
          { AssetKey: 'cap', AssetReference: 'cap' }, { AssetKey: 'cap_female', AssetReference: 'cap_female' },
          { AssetKey: 'crown' }, { AssetKey: 'crown_Female' }, { AssetKey: 'cloak' }] }] }
        """
    );

    /// <summary>
    /// Field initializers run before the constructor's body, so the start of the client is recorded
    /// as well.
    /// </summary>
    readonly List<string> _log = LogRecorder.StartRecording().Records;
    readonly List<string> _calls = [];

    public MissingPartsTests()
    {
        // The content has to be built before the client starts with it.
        _fixture.Build();
        _fixture.StartClient();
        ContentSystem.AddLoader(new TemplateLoader(new(typeof(GameMessenger).Assembly)));
    }

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// Returns the loader whether or not the load succeeded, so a caller has to look at _calls to
    /// know. The 20 steps give the callbacks time to arrive.
    /// </summary>
    DummyLoader Load(ModelType type, string model, string moves = "")
    {
        var loader = new ModelLoader(new(_settings)).GetModel(
            type,
            moves,
            model,
            _ => _calls.Add("model"),
            onError: () => _calls.Add("error")
        );
        _fixture.Step(20);
        return loader;
    }

    [Theory]
    [InlineData(false, "cap", NeckHeight)]
    [InlineData(true, "cap_female", NeckHeight + WomensExtraHeight)]
    public void A_missing_helmet_is_replaced_and_a_missing_cloak_is_left_out(
        bool isWoman,
        string replacement,
        float height
    )
    {
        // A woman is marked twice: by the suffix of the part and by the moves given to the loader.
        string helmet = isWoman ? "crown_Female" : "crown";
        var figure = Load(
            ModelType.Avatar,
            string.Join('@', "hmn", "body;pt:Armor", $"{helmet};pt:Helmet", "cloak;pt:Cloak"),
            moves: isWoman ? "Female" : ""
        );

        // Neither of them was downloaded.
        Assert.True(ContentSystem.GetDownloadSize(helmet).Result > 0);
        Assert.True(ContentSystem.GetDownloadSize("cloak").Result > 0);

        var shownParts = figure.DummyObject.GetComponentsInChildren<ChildModelData>();
        // The cloak would be a ChildModelData too, so a single name proves that it was left out.
        Assert.Equal([replacement], shownParts.Select(part => part.Name));
        // The cap for men is at the neck, at height 1. The one for women is at the child point, at
        // 1 + 2 = 3.
        Assert.Equal(new Vector3(0, height, 0), shownParts[0].Transform.Position);
    }

    [Theory]
    [InlineData(ModelType.Avatar, "hmn@cap;pt:Helmet")] // There is no body.
    [InlineData(ModelType.Battle, "hmn@body")] // The content has a dummy for avatars, but none for battles.
    public void A_model_without_a_body_or_dummy_fails_once(ModelType type, string model)
    {
        Load(type, model);
        // Comparing the whole list rules out a second error as well as a model callback after the
        // failure.
        Assert.Equal(["error"], _calls);
        Assert.Empty(SceneObject.FindActiveComponents<Renderer>());
    }

    /// <summary>Profiles are such a type. Unlike a failed load, this is not reported to the caller.</summary>
    [Fact]
    public void A_model_of_a_type_without_dummies_is_only_logged()
    {
        Load(ModelType.Profile, "hmn@body");
        Assert.Single(_log, line => line.Contains("There is unknown model type Profile"));
        Assert.Empty(_calls);
        Assert.Empty(SceneObject.FindActiveComponents<Renderer>());
    }
}
