namespace Korvo.Tests.Presentation;

using Korvo.Audio;
using Korvo.Core.Signals;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class AudioTests : IDisposable
{
    readonly AudioFixture _audio = new();

    public void Dispose()
    {
        Assert.Empty(_audio.Fixture.Faults);
        _audio.Dispose();
    }

    AudioEventInstanceWrapper Play(string name)
    {
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new(name), out var wrapper));
        return wrapper;
    }

    [Fact]
    public void A_bank_is_loaded_once_and_its_sounds_end_with_it()
    {
        _audio.LoadBank();
        Assert.Equal(
            ["lodaded", "already lodaded"],
            _audio.Log.Records.Where(x => x.Contains("Bank Bank")).Select(x => x.Split("Bank Bank ")[1])
        );

        Play("forge");
        Assert.Equal("forge", _audio.PlayingSounds);
        _audio.Game.RaiseEvent(new UnloadAudioBanksSignal(["Bank", "Unknown"]));
        Play("forge");
        Assert.Contains(_audio.Log.Records, x => x.EndsWith("EventNotFoundException forge"));
        _audio.LoadBank();
        Play("forge");
        Assert.Equal("forge", _audio.PlayingSounds);

        _audio.Game.RaiseEvent(new LoadAudioBankSignal(new("Broken", [1, 2, 3]), true));
        Assert.Contains(_audio.Log.Records, x => x.Contains("\"Broken\" is damaged"));
    }

    [Fact]
    public void A_sound_that_is_over_is_used_again_and_lost_to_whoever_held_it()
    {
        var first = Play("coin");
        var second = Play("coin");
        Assert.Equal("coin coin", _audio.PlayingSounds);
        _audio.Fixture.Step(20);
        Assert.Equal("", _audio.PlayingSounds);

        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new("coin"), 0));
        Assert.True(first.NotValid);
        Assert.False(second.NotValid);
        first.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
        Assert.Equal(2, Mixer.GetSoundsInBank("bank:/Bank").Count(x => x.Event.Name == "coin"));

        var forge = Play("forge");
        forge.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Fact]
    public void A_sound_can_wait()
    {
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new("coin"), 0.5f));
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(default, 0));
        _audio.Fixture.Step(8, 0.05);
        Assert.Equal("", _audio.PlayingSounds);
        _audio.Fixture.Step(2, 0.05);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Theory]
    [InlineData(MusicPlayer.Parameter.City, "city")]
    [InlineData(MusicPlayer.Parameter.Fight, "map mute")]
    public void The_citys_music_comes_back_when_the_map_closes(MusicPlayer.Parameter before, string after)
    {
        _audio.SendMessage("show_map_screen_node");
        Assert.Equal("", _audio.PlayingSounds);
        _audio.Game.RaiseEvent(new SetMusicSignal(before));
        _audio.SendMessage("show_map_screen_node");
        _audio.SendMessage("show_map_screen_node");
        Assert.Equal("map mute", _audio.PlayingSounds);
        _audio.SendMessage("on_hide_map_screen_node");
        Assert.Equal(after, _audio.PlayingSounds);
        _audio.Game.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Off));
        Assert.Equal("", _audio.PlayingSounds);
    }

    [Fact]
    public void The_clouds_are_silent_once_when_somebody_asks_for_it()
    {
        _audio.SendMessage("DisableCloudsSoundOnce");
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air", _audio.PlayingSounds);
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air clouds", _audio.PlayingSounds);
    }

    [Fact]
    public void Each_screen_decides_how_much_of_the_city_is_heard()
    {
        _audio.SendMessage("DisableCloudsSoundOnce");
        _audio.SendMessage("CityPresentation");
        string After(CitySoundsStatus status)
        {
            _audio.Game.RaiseEvent(new SetCitySoundStatusSignal(status));
            return _audio.PlayingSounds;
        }
        Assert.Equal(
            ["air duck", "air duck", "air mute", "air"],
            new[]
            {
                CitySoundsStatus.Duck,
                CitySoundsStatus.NotAffect,
                CitySoundsStatus.Mute,
                CitySoundsStatus.Normal,
            }.Select(After)
        );
    }

    [Fact]
    public void Buttons_and_toggles_are_heard_once_for_each_press_and_click()
    {
        const string Template = """
            <Object>
              <Box name="button" is="Button ButtonSoundsComponent" clickSound="coin" pressSound="press" rect="left 100x100"/>
              <Box name="toggle" is="Toggle ButtonSoundsComponent" pressSound="press" rect="right 100x100"/>
            </Object>
            """;
        var window = new TemplateLibrary(
            new ComponentTypes(typeof(AudioManager).Assembly),
            name => name == "Window" ? new("Window.xml", Template) : null
        )
            .FindTemplate("Window")
            .Instantiate(new(_audio.Fixture.Canvas.Transform));
        var heard = new List<string>();
        _audio.Game.Subscribe<PlayAudioEventSignal>(signal => heard.Add(signal.EventReference.Path));
        SceneObject button = window.FindDescendant("button");
        SceneObject toggle = window.FindDescendant("toggle");
        _audio.Fixture.Step();
        _audio.Fixture.Click(button);
        Assert.Equal(["press", "coin"], heard);
        _audio.Fixture.Click(toggle);
        Assert.Equal(["press", "coin", "press", "click"], heard);
        toggle.GetComponent<Toggle>().Interactable = false;
        button.GetComponent<Button>().Interactable = false;
        _audio.Fixture.Click(button);
        _audio.Fixture.Click(toggle);
        Assert.Equal(4, heard.Count);
    }
}
