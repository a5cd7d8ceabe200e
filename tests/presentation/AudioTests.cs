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
    public void A_sound_bank_is_loaded_only_once()
    {
        _audio.LoadBank(); // The fixture has already loaded it.

        // The name of the bank is "Bank", and "lodaded" is the spelling of the log.
        Assert.Equal(
            ["Bank Bank lodaded", "Bank Bank already lodaded"],
            _audio.Log.Records.Select(record => record.Split('|')[^1]).Where(text => text.StartsWith("Bank "))
        );
    }

    [Fact]
    public void Unloading_a_sound_bank_stops_its_sounds()
    {
        _audio.LoadBank(); // Even after a second load, unloading the bank once is enough.
        Play("forge");
        Assert.Equal("forge", _audio.PlayingSounds);
        var forge = Mixer.GetSoundsInBank("bank:/Bank").Single(sound => !sound.IsStopped);
        _audio.Game.RaiseEvent(new UnloadAudioBanksSignal(["Bank", "Unknown"]));
        _audio.Fixture.Step();
        Assert.True(forge.IsStopped);

        Play("forge");
        Assert.Contains(_audio.Log.Records, x => x.EndsWith("EventNotFoundException forge"));

        _audio.LoadBank();
        Play("forge");
        Assert.Equal("forge", _audio.PlayingSounds);
    }

    [Fact]
    public void A_damaged_sound_bank_is_logged()
    {
        _audio.Game.RaiseEvent(new LoadAudioBankSignal(new("Broken", [1, 2, 3]), true));
        Assert.Contains(_audio.Log.Records, x => x.Contains("\"Broken\" is damaged"));
    }

    [Fact]
    public void A_finished_sound_is_reused_and_its_old_handle_becomes_invalid()
    {
        var first = Play("coin");
        var second = Play("coin");
        Assert.Equal("coin coin", _audio.PlayingSounds);
        _audio.Fixture.Step(20);
        Assert.Equal("", _audio.PlayingSounds);

        // The third coin takes the place of the first one, so the first handle can no longer stop it.
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new("coin"), delay: 0));
        Assert.Equal(2, Mixer.GetSoundsInBank("bank:/Bank").Count(x => x.Event.Name == "coin"));
        Assert.True(first.NotValid);
        Assert.False(second.NotValid);
        first.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Fact]
    public void A_handle_stops_its_own_sound()
    {
        Play("coin");
        var forge = Play("forge");
        forge.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Fact]
    public void A_sound_can_be_played_after_a_delay()
    {
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new("coin"), 0.5f));
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(default, 0)); // Without a sound, nothing happens.
        _audio.Fixture.Step(8, 0.05);
        Assert.Equal("", _audio.PlayingSounds);
        _audio.Fixture.Step(2, 0.05);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Theory]
    [InlineData(MusicPlayer.Parameter.City, "city")]
    [InlineData(MusicPlayer.Parameter.Fight, "map mute")] // the map's music goes on until the next scene sets its own
    public void When_the_map_closes_the_city_music_resumes_if_it_has_played_before(
        MusicPlayer.Parameter before,
        string after
    )
    {
        _audio.SendMessage("show_map_screen_node");
        Assert.Equal("", _audio.PlayingSounds); // The first scene has not set its music yet.

        // Besides its music, the map plays "mute", which silences the other sounds of the city.
        _audio.Game.RaiseEvent(new SetMusicSignal(before));
        _audio.SendMessage("show_map_screen_node");
        _audio.SendMessage("show_map_screen_node"); // A second message changes nothing.
        Assert.Equal("map mute", _audio.PlayingSounds);

        _audio.SendMessage("on_hide_map_screen_node");
        Assert.Equal(after, _audio.PlayingSounds);

        _audio.Game.RaiseEvent(new SetMusicSignal(MusicPlayer.Parameter.Off));
        Assert.Equal("", _audio.PlayingSounds);
    }

    [Fact]
    public void The_cloud_sound_can_be_disabled_once()
    {
        _audio.SendMessage("DisableCloudsSoundOnce");
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air", _audio.PlayingSounds);
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air clouds", _audio.PlayingSounds);
    }

    [Fact]
    public void Each_screen_sets_the_volume_of_the_city_sounds()
    {
        _audio.SendMessage("DisableCloudsSoundOnce"); // so that only the city's own sound "air" plays
        _audio.SendMessage("CityPresentation");
        string GetSoundsAfter(CitySoundsStatus status)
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
            }.Select(GetSoundsAfter)
        );
    }

    [Fact]
    public void Buttons_and_toggles_play_one_sound_per_press_and_click()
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
        var sounds = new List<string>();
        _audio.Game.Subscribe<PlayAudioEventSignal>(signal => sounds.Add(signal.EventReference.Path));
        SceneObject button = window.FindDescendant("button");
        SceneObject toggle = window.FindDescendant("toggle");
        _audio.Fixture.Step();
        _audio.Fixture.Click(button);
        Assert.Equal(["press", "coin"], sounds);
        _audio.Fixture.Click(toggle);
        Assert.Equal(["press", "coin", "press", "click"], sounds); // "click" is the default.

        toggle.GetComponent<Toggle>().Interactable = false;
        button.GetComponent<Button>().Interactable = false;
        _audio.Fixture.Click(button);
        _audio.Fixture.Click(toggle);
        Assert.Equal(4, sounds.Count);
    }
}
