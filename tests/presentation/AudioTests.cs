/*
 * Checks which sounds the audio manager plays in response to game signals and interface messages.
 * Each test gets a fresh AudioFixture with its bank loaded, raises signals through small helpers
 * such as Play, SetMusic and OpenMap, and compares PlayingSounds with the expected names. That
 * string is sorted and keeps duplicates, so two coins read "coin coin" and a map with its mix
 * reads "map mute". After each test, Dispose also requires that the game has recorded no faults.
 */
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

    /// <summary>
    /// The constructor of the signal hands out the handle, so the caller's handle exists before the
    /// manager receives the signal.
    /// </summary>
    AudioEventInstanceWrapper Play(string name)
    {
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new(name), out var wrapper));
        return wrapper;
    }

    void PlayWithoutHandle(string name) => _audio.Game.RaiseEvent(new PlayAudioEventSignal(new(name), delay: 0));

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
        // The sound is fetched while its bank is still loaded, so that the test can look at this
        // same object after the unloading.
        var forge = Mixer.GetSoundsInBank("bank:/Bank").Single(sound => !sound.IsStopped);
        // The list also has a bank that was never loaded. It must neither cause a fault nor keep
        // "Bank" from being unloaded.
        _audio.Game.RaiseEvent(new UnloadAudioBanksSignal(["Bank", "Unknown"]));
        _audio.Fixture.Step();
        Assert.True(forge.IsStopped);

        // Without its bank the sound cannot be found. That ends in a log record and not in a
        // fault, which Dispose would report.
        Play("forge");
        Assert.Contains(_audio.Log.Records, x => x.EndsWith("EventNotFoundException forge"));

        _audio.LoadBank();
        Play("forge");
        Assert.Equal("forge", _audio.PlayingSounds);
    }

    [Fact]
    public void A_damaged_sound_bank_is_logged()
    {
        // Three bytes are too few for a bank. The manager has to survive them, since Dispose
        // accepts no faults.
        _audio.Game.RaiseEvent(new LoadAudioBankSignal(new("Broken", [1, 2, 3]), true));
        Assert.Contains(_audio.Log.Records, x => x.Contains("\"Broken\" is damaged"));
    }

    [Fact]
    public void A_finished_sound_is_reused_and_its_old_handle_becomes_invalid()
    {
        var first = Play("coin");
        var second = Play("coin");
        Assert.Equal("coin coin", _audio.PlayingSounds);
        // Twenty frames last longer than the tenth of a second that a coin sounds, so both coins
        // have finished.
        _audio.Fixture.Step(20);
        Assert.Equal("", _audio.PlayingSounds);

        // The third coin takes the place of the first one, whose handle can no longer stop it.
        PlayWithoutHandle("coin");
        // The bank still has two coins after three plays, which shows that a finished one was
        // taken again.
        Assert.Equal(2, Mixer.GetSoundsInBank("bank:/Bank").Count(x => x.Event.Name == "coin"));
        Assert.True(first.NotValid);
        // The second coin has finished too, but nothing has taken its place, so its handle stays
        // valid.
        Assert.False(second.NotValid);
        first.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Fact]
    public void A_handle_stops_its_own_sound()
    {
        // The coin has no part in the stop. It is there to show that a handle leaves other sounds
        // alone.
        Play("coin");
        var forge = Play("forge");
        forge.StopIfPlaying(immediate: true);
        Assert.Equal("coin", _audio.PlayingSounds);
    }

    [Fact]
    public void A_sound_can_be_played_after_a_delay()
    {
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(new("forge"), delay: 0.5f));
        // Four steps make 0.4 seconds, and the frame in PlayingSounds adds a little, which is
        // still less than the delay of 0.5. The fifth step takes the time past it.
        _audio.Fixture.Step(4, seconds: 0.1);
        Assert.Equal("", _audio.PlayingSounds);
        _audio.Fixture.Step(1, seconds: 0.1);
        Assert.Equal("forge", _audio.PlayingSounds);
    }

    [Fact]
    public void A_signal_without_a_sound_is_ignored()
    {
        // The default event reference names no sound. The signal must pass without a fault.
        _audio.Game.RaiseEvent(new PlayAudioEventSignal(default, delay: 0));
        Assert.Equal("", _audio.PlayingSounds);
    }

    /// <summary>
    /// Music is chosen by a game signal, while the map opens and closes by interface messages. The
    /// manager has to combine both sources.
    /// </summary>
    void SetMusic(MusicPlayer.Parameter place) => _audio.Game.RaiseEvent(new SetMusicSignal(place));

    void OpenMap() => _audio.SendMessage("show_map_screen_node");

    void CloseMap() => _audio.SendMessage("on_hide_map_screen_node");

    /// <summary>While the map plays its music, "mute" silences the other sounds of the city.</summary>
    [Fact]
    public void The_map_replaces_the_music_of_the_city_until_it_closes()
    {
        SetMusic(MusicPlayer.Parameter.City);
        Assert.Equal("city", _audio.PlayingSounds);

        OpenMap();
        Assert.Equal("map mute", _audio.PlayingSounds);
        OpenMap(); // A second message changes nothing.
        Assert.Equal("map mute", _audio.PlayingSounds);

        CloseMap();
        // No new music signal was sent: the manager itself goes back to the music of the city and
        // ends the "mute" mix.
        Assert.Equal("city", _audio.PlayingSounds);
        SetMusic(MusicPlayer.Parameter.Off);
        Assert.Equal("", _audio.PlayingSounds);
    }

    [Fact]
    public void After_a_battle_the_music_of_the_map_goes_on_when_it_closes()
    {
        const string MapMusicAndMutedCity = "map mute";
        // This is the difference from the test above: when the map closes, the music of a battle
        // does not come back, but the music of the city does.
        SetMusic(MusicPlayer.Parameter.Fight);
        OpenMap();
        Assert.Equal(MapMusicAndMutedCity, _audio.PlayingSounds);

        CloseMap();
        Assert.Equal(MapMusicAndMutedCity, _audio.PlayingSounds); // The next scene will set its own music.
        SetMusic(MusicPlayer.Parameter.Off);
        Assert.Equal("", _audio.PlayingSounds);
    }

    [Fact]
    public void The_map_is_silent_before_a_scene_has_set_its_music()
    {
        // The map is opened twice without being closed in between. The first message, which had no
        // effect, must not make the manager ignore the second.
        OpenMap();
        Assert.Equal("", _audio.PlayingSounds);

        // From then on, it has its own music.
        SetMusic(MusicPlayer.Parameter.City);
        OpenMap();
        Assert.Equal("map mute", _audio.PlayingSounds);
    }

    [Theory]
    [InlineData(MusicPlayer.Parameter.City)]
    [InlineData(MusicPlayer.Parameter.Map)]
    public void Any_music_can_be_turned_off(MusicPlayer.Parameter place)
    {
        SetMusic(place);
        // Only silence is ruled out here, because the two places play different sounds.
        Assert.NotEqual("", _audio.PlayingSounds);

        SetMusic(MusicPlayer.Parameter.Off);
        Assert.Equal("", _audio.PlayingSounds);
    }

    [Fact]
    public void The_cloud_sound_can_be_disabled_once()
    {
        // The request holds for one presentation of the city. The first message therefore starts
        // only "air", and the second one adds "clouds" without starting "air" again.
        _audio.SendMessage("DisableCloudsSoundOnce");
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air", _audio.PlayingSounds);
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air clouds", _audio.PlayingSounds);
    }

    /// <summary>
    /// The city's own sound, "air", plays all the time. "duck" only lowers its volume, and "mute" silences it.
    /// </summary>
    [Fact]
    public void The_sounds_of_the_city_can_be_ducked_and_muted()
    {
        // This keeps "clouds" out of the lists below, so that they show only "air" and the current
        // mix.
        _audio.SendMessage("DisableCloudsSoundOnce");
        _audio.SendMessage("CityPresentation");
        Assert.Equal("air", _audio.PlayingSounds);

        SetCitySounds(CitySoundsStatus.Duck);
        Assert.Equal("air duck", _audio.PlayingSounds);
        SetCitySounds(CitySoundsStatus.NotAffect); // keeps the last status
        Assert.Equal("air duck", _audio.PlayingSounds);
        SetCitySounds(CitySoundsStatus.Mute);
        // The new mix replaces the old one. If both stayed active, the list would be "air duck
        // mute".
        Assert.Equal("air mute", _audio.PlayingSounds);
        SetCitySounds(CitySoundsStatus.Normal);
        Assert.Equal("air", _audio.PlayingSounds);
    }

    void SetCitySounds(CitySoundsStatus status) => _audio.Game.RaiseEvent(new SetCitySoundStatusSignal(status));

    [Fact]
    public void Buttons_and_toggles_play_one_sound_per_press_and_click()
    {
        // The toggle names no clickSound, so that the test also covers the default.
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
        // The test listens to the signals and not to the playing sounds, so it sees the order and
        // number of requests, whatever the length of a sound.
        _audio.Game.Subscribe<PlayAudioEventSignal>(signal => sounds.Add(signal.EventReference.Path));
        SceneObject button = window.FindDescendant("button");
        SceneObject toggle = window.FindDescendant("toggle");
        _audio.Fixture.Step();
        _audio.Fixture.Click(button);
        Assert.Equal(["press", "coin"], sounds);
        _audio.Fixture.Click(toggle);
        Assert.Equal(["press", "coin", "press", "click"], sounds); // "click" is the default.

        // Disabled controls must request neither the press nor the click sound, so the count stays
        // at the four from before.
        toggle.GetComponent<Toggle>().Interactable = false;
        button.GetComponent<Button>().Interactable = false;
        _audio.Fixture.Click(button);
        _audio.Fixture.Click(toggle);
        Assert.Equal(4, sounds.Count);
    }
}
