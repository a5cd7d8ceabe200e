/*
 * Checks the fader that darkens the town around a selected building, using a controller built by
 * the test inside a running game. Each test calls ShowFader or HideFader, steps the game and then
 * reads the state from outside: Darkness from the material of the overlay, BrightObjects from the
 * layers of two small test buildings. The list of events records the order of notifications.
 * Layers and events change during the call, whereas the overlay needs steps to load and fade.
 */
namespace Korvo.Tests.Presentation;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.GOHelpers;
using Korvo.Presentation;
using Korvo.Settings;

[Collection(nameof(SingleClientCollection))]
public sealed class FaderTests : IDisposable
{
    /// <summary>
    /// Field initialisers run from top to bottom, so the game has started before the scene objects
    /// below are created.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().StartGame();
    readonly SceneObject _house = new("house");
    readonly SceneObject _other = new("other");
    readonly StencilFaderController _fader;
    readonly List<string> _events = [];

    // Replaces the town's own fader. The overlay is not loaded yet when a test begins.
    public FaderTests()
    {
        // Darkness finds the overlay by its name, so a second one from the town would be mistaken
        // for that of the tested fader.
        Camera.Main.Object.FindDescendant("StencilFaderObject").Destroy();
        _fader = new(SceneObject.FindActiveComponents<CameraDirector>()[0], _pair.GetService<VideoProductionMode>());
        _fader.Initialize();
        _fader.OnLayerChanged += layer => _events.Add("layer:" + LayerNames.GetLayerName(layer));
        // Builds the chain house, walls, roof, so that the roof is reached only by going through
        // the children of the walls.
        _ = new SceneObject("roof", new SceneObject("walls", _house.Transform).Transform);
    }

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Null if no overlay exists, as the first ?. ends the whole chain. Otherwise the alpha of its
    /// colour, which is 0.75 when fully shown.
    /// </summary>
    static float? Darkness =>
        SceneObject
            .Find("StencilFaderObject")
            ?.GetComponentInChildren<MeshRenderer>()
            .Material.GetColor("_BaseColor")
            .A;

    /// <summary>
    /// Names the parts of the house, parents first, and then the other building, as far as they are
    /// off the default layer. With the whole house selected this gives "house walls roof".
    /// </summary>
    string BrightObjects =>
        string.Join(
            ' ',
            _house
                .GetComponentsInChildren<Transform>()
                .Append(_other.Transform)
                .Where(t => t.Object.Layer != LayerNames.Default)
                .Select(t => t.Name)
        );

    [Fact]
    public void ShowFader_works_before_the_overlay_is_loaded_and_cancels_a_running_hide()
    {
        _fader.ShowFader(_house);
        Assert.Null(Darkness); // The overlay is still loading.
        _pair.Step(20);
        Assert.Equal(0.75f, Darkness);
        Assert.Equal("house walls roof", BrightObjects);

        _fader.HideFader();
        _pair.Step(6);
        Assert.InRange(Darkness.Value, 0.3f, 0.5f); // The hide is still running.
        // Selecting the other building during the hide must bring the overlay back to full
        // darkness and also return the first house to the default layer.
        _fader.ShowFader(_other);
        _pair.Step(20);
        Assert.Equal(0.75f, Darkness);
        Assert.Equal("other", BrightObjects);
        Assert.True(_fader.IsFaderActive);

        _fader.HideFader();
        _pair.Step(20);
        Assert.Null(Darkness);
        Assert.Equal("", BrightObjects);

        // The hide that was cancelled has raised no event.
        Assert.Equal(["layer:SelectedBuilding", "layer:SelectedBuilding", "layer:Default"], _events);
    }

    [Theory]
    [InlineData(true, "walls roof")] // The roof is a child of the walls.
    [InlineData(false, "walls")]
    public void A_building_can_define_which_of_its_parts_stay_bright(bool withChildren, string expected)
    {
        // With this component the listed parts replace the whole building: the house itself stays
        // dark, and the flag decides whether the children of a listed part follow.
        var data = _house.AddComponent<StencilFaderData>();
        data.IsUpdateRecursively = withChildren;
        data.TargetTransforms = [null, _house.FindDescendant("walls").Transform]; // A missing part is only logged.

        _fader.ShowFader(_house);
        Assert.Equal(expected, BrightObjects);
        Assert.Contains(
            _pair.Log,
            line => line.Contains("StencilFaderController house. TargetTransforms has null item")
        );

        // The parts chosen through the component must be reset as well when the selection moves
        // on.
        _fader.ShowFader(_other);
        Assert.Equal("other", BrightObjects);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_building_is_notified_when_it_is_selected_and_when_another_one_is(bool withChildren)
    {
        var data = _house.AddComponent<StencilFaderData>();
        data.IsUpdateRecursively = withChildren;
        data.TargetTransforms = [null, _house.FindDescendant("walls").Transform]; // A missing part changes nothing.
        data.OnFadeActionApply += isSelected => _events.Add(isSelected ? "house selected" : "house released");

        // "layer" is the fader's own event. It tells the layer of the selected building.
        _fader.ShowFader(_house);
        // The building hears of its selection before the fader raises its own event. No step lies
        // in between, so both come from within the call.
        Assert.Equal(["house selected", "layer:SelectedBuilding"], _events);
        _events.Clear();

        _fader.ShowFader(_other);
        Assert.Equal(["house released", "layer:SelectedBuilding"], _events);
    }

    [Fact]
    public void The_fader_is_disabled_in_video_production_mode()
    {
        // Switched on after the fader was built, so the mode has to be read when the fader is
        // shown. The 20 steps would be enough for the overlay to appear.
        _pair.GetService<VideoProductionMode>().SetVideoProdMode(true);
        _fader.ShowFader(_house);
        _pair.Step(20);
        Assert.Null(Darkness);
        Assert.Equal("", BrightObjects);
        Assert.False(_fader.IsFaderActive);
    }
}
